#include <algorithm>
#include <fstream>
#include <random>

#include "bot/bot_pointer.h"
#include "game_fixture.h"

namespace {

// How a scene stands: every object below it with what the player can tell apart.
void Describe(const Scene& scene, const Object& object, std::map<std::string, std::string>& into) {
  const bool is_glow = object.name.ends_with("_focus") || object.name.find("int_") != std::string::npos;
  if (is_glow) return;
  char line[200];
  std::snprintf(line, sizeof line,
                "opacity %.2f input %d active %d visible %d at %.0f,%.0f size %.2f frame %.1f",
                double(object.opacity), object.input, object.active, object.visible,
                double(object.position.x), double(object.position.y), double(object.scale.x),
                object.kind == Kind::Clip && object.opacity > 0 ? object.play.position : 0);
  into[object.name] = line;
  for (const Object* child : object.children) Describe(scene, *child, into);
}

std::map<std::string, std::string> Describe(Game& game) {
  std::map<std::string, std::string> all;
  for (const char* root : {"rm_attic1", "zz_boxes1", "zz_entresol1", "zz_dollhouse1", "zz_secretaire1"}) {
    Object* const object = game.scene.Find(root);
    if (!object) continue;
    for (const Object* child : object->children) Describe(game.scene, *child, all);
  }
  for (const Inventory::Entry& entry : game.interface.inventory.objects()) {
    for (const Object* child : game.scene.Find(entry.name)->children) Describe(game.scene, *child, all);
    if (const std::string panel = "deploy_" + entry.name; game.scene.HasObject(panel)) {
      for (const Object* child : game.scene.Find(panel)->children) Describe(game.scene, *child, all);
    }
    const std::string count = "txt_" + entry.name + "_count";
    all["bag: " + entry.name] = std::to_string(entry.count) +
                                (game.scene.HasObject(count) ? " " + game.scene.Find(count)->text.words : "");
  }
  return all;
}

}  // namespace

// Plays the attic with the pointer, as a person who knows the way.
class AtticTest : public GameTest {
 protected:
  // Press an object where a press reaches it.
  void Press(const std::string& name) {
    const std::optional<Point> at = FindPoint(name);
    ASSERT_TRUE(at) << name << " can't be pressed";
    BotPointer(game()).BotMouseClick(*at);
  }

  std::optional<Point> FindPoint(const std::string& name) {
    Scene& scene = game().scene;
    const Object* const object = scene.Find(name);
    if (!object) return {};
    const Rect area = scene.HitArea(*object);
    for (int step = 0; step < 400; ++step) {  // from the middle outwards
      const float reach = float(step) / 400, angle = float(step) * 2.4f;
      const Point local =
          area.Centre() + Point{std::cos(angle) * reach * area.w / 2, std::sin(angle) * reach * area.h / 2};
      const Point at = scene.ToLayout(*object, local);
      if (at.x < 0 || at.x > kDesignSize.x || at.y < 0 || at.y > kDesignSize.y) continue;  // also seen at 4:3
      if (scene.PressTarget(at) == object) return at;
    }
    return {};
  }

  // The close-up on the screen: a zone, or the inside of an openable item.
  std::string CloseUp() {
    const std::string panel = game().interface.deploy_inv.GetCurrentName();
    return panel.empty() ? game().zones.GetCurrentSubRoom() : panel;
  }

  void EnterCloseUp(const HintRecord& hint) {
    if (CloseUp() == hint.zz) return;
    LeaveCloseUp();
    game().interface.inventory.ShowObject(hint.zz_gate);
    Rest();
    if (!hint.zz.empty()) Press(hint.zz_gate);
    Rest();
    ASSERT_EQ(CloseUp(), hint.zz);
  }

  void LeaveCloseUp() {
    if (game().zones.IsInSubRoom()) Press("obj_int_frame_subroom_button");
    if (!game().interface.deploy_inv.GetCurrentName().empty()) Press("spr_int_deploy_inv_close");
    Rest();
  }

  // An openable item is rebuilt when it is opened for the first time.
  void LookIntoOpenables() {
    const std::vector<Inventory::Entry> bag = game().interface.inventory.objects();
    for (const Inventory::Entry& entry : bag) {
      const std::string panel = "deploy_" + entry.name;
      if (!game().scene.HasObject(panel)) continue;
      EnterCloseUp({.zz = panel, .zz_gate = entry.name});
      LeaveCloseUp();
    }
  }

  void DragItem(const std::string& item, const std::string& place) {
    game().interface.inventory.ShowObject(item);
    Rest();
    const std::optional<Point> from = FindPoint(item), to = FindPoint(place);
    ASSERT_TRUE(from) << item << " is not at hand";
    ASSERT_TRUE(to) << place << " is not in reach";
    BotPointer player(game());
    player.BotMouseDown(*from);
    Run(0.2);
    player.BotMouseMove(*to);
    Run(0.1);
    player.BotMouseUp(*to);
  }

  // Do one step; where it waits for something to be opened first, the hint says so and it takes two.
  void Play(const std::string& event) {
    for (int attempt = 0; attempt < 30 && !game().progress.IsEventDone(event); ++attempt) {
      const HintRecord hint = game().story.stage.hint.at(event);
      EnterCloseUp(hint);
      if (HasFatalFailure()) return;
      if (hint.type == "get") Press(hint.get_obj);
      if (hint.type == "click") Press(hint.clk_obj);
      if (hint.type == "use") DragItem(hint.use_obj, hint.use_place);
      if (HasFatalFailure()) return;
      if (interrupt) {  // the window is closed in the middle of it
        interrupt = false;
        Run(0.3);
        app->Close();
        Start();
      }
      Rest();
    }
    EXPECT_TRUE(game().progress.IsEventDone(event)) << event << " did not happen";
  }

  bool CanPlay(const ProgressRow& row) {
    Game& now = game();
    return now.story.stage.hint.contains(row.event) && !now.progress.IsEventDone(row.event) &&
           std::all_of(row.after.begin(), row.after.end(),
                       [&](const std::string& event) { return now.progress.IsEventDone(event); });
  }

  // A saved game that is loaded afresh must look as the one that was played.
  void CompareWithReload(const std::string& after) {
    LeaveCloseUp();
    LookIntoOpenables();
    BotPointer(game()).BotMouseLeave();
    Run(12);  // flights land, glows fade, the caption's clock runs
    const auto live = Describe(game());
    app->Close();
    Start();
    Rest();
    LookIntoOpenables();
    BotPointer(game()).BotMouseLeave();
    Run(1);
    const auto loaded = Describe(game());
    for (const auto& [name, look] : live) {
      const auto other = loaded.find(name);
      EXPECT_TRUE(other != loaded.end()) << "after " << after << " only the live game has " << name;
      if (other == loaded.end()) continue;
      EXPECT_EQ(look, other->second) << "after " << after << ": " << name;
    }
    for (const auto& [name, look] : loaded) {
      EXPECT_TRUE(live.contains(name)) << "after " << after << " only the loaded game has " << name;
    }
  }

  void PlayOpening() {
    Start();
    Run(80);  // both videos and the look round the room
    Rest();
    ASSERT_TRUE(game().progress.IsEventDone("see_attic1_abduction1"));
  }

  bool interrupt = false;
};

TEST_F(AtticTest, CanBePlayedInTheOrderOfTheHints) {
  PlayOpening();
  const std::vector<ProgressRow> way = game().progress_names;
  for (const ProgressRow& row : way) {
    if (!game().story.stage.hint.contains(row.event) || game().progress.IsEventDone(row.event)) continue;
    EXPECT_TRUE(CanPlay(row)) << row.event << " comes too early in the walkthrough";
    Play(row.event);
    if (HasFatalFailure()) return;
    CompareWithReload(row.event);
    if (HasFailure()) return;
  }
  EXPECT_TRUE(game().progress.IsEventDone("see_attic1_way1"));
  EXPECT_EQ(game().scene.UnknownNames(), std::set<std::string>());
  EXPECT_EQ(game().story.stage.faults(), std::vector<std::string>());
}

// Any order that the story allows leads out, and closing the window in the middle of a step loses nothing.
TEST_F(AtticTest, CanBePlayedInAnyOrder) {
  for (std::uint32_t order = 1; order <= 6; ++order) {
    SCOPED_TRACE("order " + std::to_string(order));
    std::filesystem::remove_all(folder.path());
    std::mt19937 random(order);
    PlayOpening();
    while (!game().progress.IsEventDone("see_attic1_way1")) {
      std::vector<std::string> open;
      for (const ProgressRow& row : game().progress_names) {
        if (CanPlay(row)) open.push_back(row.event);
      }
      ASSERT_FALSE(open.empty()) << "a dead end";
      const std::string next = open[random() % open.size()];
      interrupt = random() % 4 == 0;
      Play(next);
      if (random() % 4 == 0) CompareWithReload(next);
      if (HasFailure()) return;
    }
  }
}
