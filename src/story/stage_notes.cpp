#include <algorithm>

#include "shell/game.h"
#include "story/remarks.h"
#include "story/stage.h"

using namespace story;

static constexpr double kNoteSeconds = 0.3;

void Stage::ReadNote(const Site& site, const Note& note) {
  const std::string taken = "get_" + note.taken_along;
  if (!note.taken_along.empty() && !game_.progress.IsEventDone(taken)) Take(taken);
  Notes::Manner manner;
  manner.pages = note.pages;
  if (note.mark.empty() || HasMark(site.room->name, note.mark)) {
    manner.text = note.remark;
  } else {
    manner.unfold = [this, site, &note] { Unfold(site, note); };
  }
  game_.story.notes.NoteScale({site.Object("spr", note.name)}, manner);
  if (!note.voice.empty() && site.room) Speak(site.room->name, note.voice);
  if (note.event.empty() || game_.progress.IsEventDone(note.event)) return;
  game_.scene.After(kNoteSeconds, [this, &note] { game_.complete(note.event); });  // it is open then
}

// Only the first time. Earlier versions remember it by the name of the sound.
void Stage::Speak(const std::string& room, const std::string& voice) {
  const std::string sound = "aud_" + room + "_" + voice + "_voc", heard = voice + "_voice";
  if (HasMark(room, heard) || HasMark(room, sound)) return;
  SetMark(room, heard);
  game_.story.sound.PlayAudio("voc", "audio/" + game_.chapter.Home() + "/voc/" + sound);
}

// Its outer page is the first one. From now on the note is read as it lies inside.
void Stage::Unfold(const Site& site, const Note& note) {
  constexpr double kUnfoldSeconds = 0.4;
  SetMark(site.room->name, note.mark);
  game_.scene.Fade(site.Object("spr", note.name + "_big_1"), 0, kUnfoldSeconds);
  game_.story.sound.Effect(note.unfolding);
  if (!note.remark.empty()) ShowBbt(game_, note.remark);
}

// A note that lies somewhere else from now on: who looks at it sees it leave and come.
static void ShowMoved(Game& game, const std::string& note, Point from) {
  constexpr double kLeaves = 0.5;
  const Point to = game.scene[note]->position;
  if (to == from || game.story.notes.IsOpen() || !game.scene.IsBelow(*game.scene.Find(note), game.Place()))
    return;
  game.scene.Animate(note, Property::Position,
                     {{0, linear, from}, {kLeaves, linear, from}, {kLeaves, linear, to}});
  game.scene.Animate(note, Property::Opacity,
                     {{0, smooth, 1}, {kLeaves, smooth, 0}, {2 * kLeaves, smooth, 1}});
}

// Once it has been read, it may lie somewhere else: where that object shows.
void Stage::BindReading(const Site& site, const Note& note) {
  HintRecord record = MakeHint(site, "click");
  record.place = site.Object("spr", note.name);
  where_[note.event] = record;
  game_.events.AddSubscriber(
      note.event,
      [this, site, &note] {
        const std::string small = site.Object("spr", note.name);
        const Point before = game_.scene[small]->position;
        scenery_.Read(site, note);
        if (!game_.IsLoading()) ShowMoved(game_, small, before);
        CheckPlace(site);
      },
      site.Owner());
}

// A note with work on it opens in its place, so that things can be dropped on it.
Task Stage::MoveHolder(Site site, const Note& note, bool open) {
  const std::string small = site.Object("spr", note.name), big = small + "_big";
  const float shut = open ? 0 : 1, wide = 1 - shut;
  Scene& scene = game_.scene;
  game_.Lock(true);
  if (open) open_holders_[note.name] = big;
  scene.Animate(small, Property::Opacity, {{0, smooth, wide == 1 ? 1 : 0}, {kNoteSeconds, smooth, shut}});
  scene.Animate(small, Property::Scale, {{0, smooth, wide == 1 ? 1 : 0}, {kNoteSeconds, smooth, shut}});
  scene.Animate(big, Property::Opacity, {{0, smooth, shut}, {kNoteSeconds, smooth, wide}});
  scene.Animate(big, Property::Scale, {{0, smooth, shut}, {kNoteSeconds, smooth, wide}});
  scene[small].Input(!open);
  scene[big].Input(open);
  game_.story.sound.PlayAudio("sfx", "audio/aud_paper");
  const Point from = open ? note.from : Point{}, to = open ? Point{} : note.from;
  const std::vector<Key> way{{0, smooth, from}, {kNoteSeconds, smooth, to}};
  co_await scene.Animated(big, Property::Position, way);
  if (!open) open_holders_.erase(note.name);
  game_.Lock(false);
  if (open) {
    const auto work = std::find_if(note.held.begin(), note.held.end(), [this](const std::string& event) {
      return event.starts_with("use_") && !game_.progress.IsEventDone(event);
    });
    const std::string remark = "bbt_" + site.place->name + "_";
    ShowBbt(game_, remark + (work == note.held.end() ? note.name : *work));
  }
}

void Stage::ShutHolder(const Site& site, const Note& note) {
  const std::string small = site.Object("spr", note.name), big = small + "_big";
  if (!open_holders_.erase(note.name)) return;
  game_.scene[small].Opacity(1).Scale(1).Input(true);
  game_.scene[big].Opacity(0).Scale(0).Input(false).Position(note.from);
}
