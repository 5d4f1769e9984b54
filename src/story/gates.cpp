#include "story/gates.h"

#include <cmath>

#include "shell/game.h"
#include "shell/names.h"
#include "story/seen_things.h"

namespace {

constexpr double kGlowSeconds = 0.3;

// A gate that is only an area has its glow below it; one that is a picture of light glows itself. Exits have
// lights of their own (see ExitLights).
std::string GlowOf(Game& game, const std::string& gate) {
  if (gate.starts_with("grm_")) return "";
  const std::string focus = gate + "_focus";
  if (game.scene.HasObject(focus)) return focus;
  return game.scene[gate]->picture.empty() ? "" : gate;
}

void FadeGlow(Game& game, const std::string& gate, float opacity) {
  const std::string glow = GlowOf(game, gate);
  if (!glow.empty()) game.scene.Fade(glow, opacity, kGlowSeconds);
}

float PopupDistance(Cursor cursor) {
  if (cursor == CURSOR_DOWN) return 55;
  return cursor == CURSOR_LEFT || cursor == CURSOR_RIGHT ? 40 : 20;
}

// An exit's arrow follows from where it lies: the way back is at the foot of the room.
Cursor ExitCursor(Point place) {
  if (place.y > 600) return CURSOR_DOWN;
  if (place.x < 160) return CURSOR_LEFT;
  return place.x > kDesignSize.x - 160 ? CURSOR_RIGHT : CURSOR_UP;
}

// An arrow at the foot of the exit's light, for whoever has no pointer to ask with. Above it one sees where
// the way leads.
void SignExit(Game& game, const std::string& gate, Cursor way) {
  if (!game.scene.HasObject(gate + "_focus")) return;
  const float turns = way == CURSOR_RIGHT  ? 0.25f
                      : way == CURSOR_DOWN ? 0.5f
                      : way == CURSOR_LEFT ? 0.75f
                                           : 0;
  constexpr float kAboveFoot = 30;
  const Rect area = game.scene.HitArea(*game.scene.Find(gate));
  const Point foot = way == CURSOR_DOWN ? Point{} : Point{area.Centre().x, area.y + area.h - kAboveFoot};
  game.scene.Make("spr_" + gate + "_way", Kind::Plain, gate + "_focus")
      .Picture("interface/spr_way_out")
      .Position(foot - game.scene[gate + "_focus"]->position)
      .Rotation(turns * 2 * float(M_PI))
      .Scale(0.6f)
      .Input(false);
}

// Where a gate leads. Every way out of a visit leads to the room in which it was chosen.
std::string GoalOf(const Game& game, const std::string& gate) {
  const std::string goal = GetObjectName(GetObjectName(gate));  // behind the name of the gate's own room
  const bool leads_out = gate.starts_with("grm_") && game.rooms.LeadsOut("rm_" + goal);
  return leads_out ? GetObjectName(FindChapter(game.chapter.name)->start_room) : goal;
}

void Go(Game& game, const std::string& kind, const std::string& target) {
  if (kind == "grm") {  // things lie before ways
    for (const SeenThing& thing : ThingsSeenFromRoom(game)) {
      if (thing.area.Contains(game.scene.pointer())) return GotoZz(game, thing.zone);
    }
  }
  const auto go = kind == "grm" ? GotoRm : kind == "gho" ? GotoHo : kind == "gmg" ? GotoMg : GotoZz;
  go(game, target);
}

}  // namespace

void GotoRm(Game& game, const std::string& room) { game.rooms.GotoRoom("rm_" + room); }
void GotoHo(Game& game, const std::string& scene) { game.rooms.GotoRoom("ho_" + scene); }
void GotoMg(Game& game, const std::string& mini_game) { game.rooms.GotoRoom("mg_" + mini_game); }
void GotoZz(Game& game, const std::string& zone) { game.zones.GotoSubRoom("zz_" + zone); }

void GateMouseEnter(Game& game, Cursor cursor, const std::string& popup_key, const std::string& gate) {
  game.scene.SetCursor(cursor == CURSOR_NULL ? CURSOR_DEFAULT : cursor);
  FadeGlow(game, gate, 1);
  game.interface.popup.offset_pos_y = PopupDistance(cursor);
  game.interface.popup.PopupShow("pop_" + popup_key);
}

void GateMouseLeave(Game& game, const std::string& gate) {
  game.scene.SetCursor(CURSOR_DEFAULT);
  FadeGlow(game, gate, 0);
  game.interface.popup.PopupHide();
}

void BindGate(Game& game, const std::string& gate) {
  const std::string kind = GetObjectPrefix(gate);
  const std::string target = GoalOf(game, gate);
  const Cursor cursor = kind == "grm"   ? ExitCursor(game.scene[gate]->position)
                        : kind == "gmg" ? CURSOR_HAND
                                        : CURSOR_LOUPE;
  if (kind == "grm") SignExit(game, gate, cursor);
  game.scene[gate]
      .OnPress([&game, kind, target] { Go(game, kind, target); })
      .OnHover([&game, cursor, target, gate] { GateMouseEnter(game, cursor, target, gate); },
               [&game, gate] { GateMouseLeave(game, gate); });
}

void MakeWayBack(Game& game, const std::string& scene, const std::string& gate) {
  constexpr Point kPlace{44, 44};
  game.scene.Make(gate, Kind::Plain, scene).Picture("interface/spr_way_back").Depth(100);
  game.interface.KeepAtEdge(gate, -1, kPlace.x);
  game.scene[gate].Y(kPlace.y);
  BindGate(game, gate);
}

// What was opened there still shows.
static void CloseButForTheEye(Game& game, const std::string& gate) {
  const std::string light = gate + "_focus";
  game.scene[gate].OnPress({}).OnHover({}, {});
  if (game.scene.HasObject(light)) game.scene[light].Delete();
}

void FitGates(Game& game, const std::string& room) {
  constexpr float kHeight = 142;
  const std::string gates = "obj_" + room + "_gates";
  for (const std::string& gate : game.scene.ChildrenOf(gates)) {
    const std::string target = GetObjectPrefix(gate).substr(1) + "_" + GetObjectName(GetObjectName(gate));
    if (gate.starts_with("gzz_") || !game.rooms.LeadsOut(target)) continue;
    if (gate.starts_with("grm_")) {
      CloseButForTheEye(game, gate);
    } else {
      game.scene[gate].Delete();
    }
  }
  if (game.chapter.places.size() > 1) return;
  const std::string out = "grm_" + room + "_back";
  game.scene.Make(out, Kind::Plain, gates)
      .Position({kDesignCentre.x, kDesignSize.y - kHeight / 2})
      .Hit(Rect{-kWidestLayout / 2, -kHeight / 2, kWidestLayout, kHeight});
  game.scene.Make(out + "_focus", Kind::Plain, out)
      .Picture("interface/spr_way_light")
      .Input(false)
      .Opacity(0);
  BindGate(game, out);
}
