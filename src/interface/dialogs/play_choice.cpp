/*
 * Offers the stories "std" and "ext" as cards, each with a picture of where the player left off.
 * Fill works out both cards from the records at each refresh, so nothing about them is stored
 * here. Play starts or continues a story, but a finished one is begun again only after a question
 * in the common message box, as is a reset.
 */
#include "interface/dialogs/play_choice.h"

#include "interface/scene_view.h"
#include "runtime/json.h"
#include "shell/app.h"
#include "shell/chapter.h"
#include "shell/game.h"
#include "shell/menu_ways.h"
#include "shell/names.h"

namespace {

constexpr Point kFrame{480, 500}, kWideFrame{880, 500};  // for one card, and for two
constexpr float kCardX = 230;                            // from the middle, when there are two
constexpr float kButtonX = 88;                           // the same for the buttons of a card
constexpr Point kPicture{300, 169};

// A missing flag reads as false, so a record without either is neither started nor won.
bool IsStarted(const Json& common) { return common.value("gamestart", false); }
bool IsWon(const Json& common) { return common.value("gamewin", false); }

}  // namespace

void PlayChoiceDialog::Init() {
  std::vector<Button> buttons{{"center", [this] { Close(); }}};
  for (const std::string type : {"std", "ext"}) {
    buttons.push_back({type + "_play", [this, type] { Play(type); }});
    buttons.push_back({type + "_reset", [this, type] { Reset(type); }});
  }
  Add(buttons);
}

void PlayChoiceDialog::Fill() {
  // The second story is offered once the first is won. Until then its card is hidden and takes no
  // input, and the first stands in the middle.
  const bool has_choice = IsWon(game_.record.Common("std"));
  SetSize(has_choice ? kWideFrame : kFrame);
  game_.scene["txt_dialog_playchoice_title"].TextId(has_choice ? "str_dialog_playchoice_title"
                                                               : "str_dialog_playchoice_title_std");
  game_.scene["dialog_playchoice_std"].X(has_choice ? -kCardX : 0);
  game_.scene["dialog_playchoice_ext"].X(kCardX).Visible(has_choice).Input(has_choice);
  game_.scene["spr_dialog_playchoice_arrow"].Visible(has_choice);
  FillCard("std");
  FillCard("ext");
}

void PlayChoiceDialog::FillCard(const std::string& type) {
  const Json& common = game_.record.Common(type);
  const bool is_known = IsStarted(common) || IsWon(common);
  game_.scene["txt_dialog_playchoice_button_" + type + "_play"].TextId(
      is_known ? "str_dialog_playchoice_continue" : "str_dialog_playchoice_play");
  // With a reset button beside it, play moves 88 to the left; alone it is centered.
  game_.scene["dialog_playchoice_button_" + type + "_play"].X(is_known ? -kButtonX : 0);
  SetButton(type + "_reset", is_known);

  std::string room = common.value("currentroom", "");
  const std::string chapter = room == "rm_demo" ? "level1" : common["chapter"];
  const Chapter* const known = FindChapter(chapter);             // a saved game may name one that isn't there
  const bool is_nowhere = room.empty() || room == "rm_credits";  // with which a story ends
  // Without a known chapter there is no start room to put in, and the caption is left as it was.
  if (is_nowhere && known) room = known->start_room;
  if (known) game_.scene["txt_dialog_playchoice_" + type].TextId("str_dialog_playchoice_" + chapter);

  // A room is shown as it was left, a search or a puzzle as it begins.
  SceneView left{chapter + "/" + room, {room}};
  for (const auto& [event, record] : game_.record.Events(type).items()) {
    // Just a full 1 counts as done: an event at 0.5, or with no entry, is left out of the picture.
    if (record.value("done", 0.0) == 1) left.done.push_back(event);
  }
  const std::string picture = "spr_dialog_playchoice_" + type + "_room";
  // The menu's room stands in when ShowView can't show the saved place.
  if (!ShowView(game_.app, game_.scene, picture, left, kPicture)) {
    ShowView(game_.app, game_.scene, picture, {"menu/rm_menu"}, kPicture);
  }
}

void PlayChoiceDialog::Close() {
  game_.port.ReportStep("main_game_close", 12);
  Hide();
}

void PlayChoiceDialog::Play(const std::string& type) {
  const Json& common = game_.record.Common(type);
  // Won and not begun again: there is nothing to continue. The type is captured by value, since
  // the answer comes after this call has returned.
  if (IsWon(common) && !IsStarted(common)) {
    return game_.interface.dialogs.common.Ask("finish" + type, [this, type] { RestartGame(game_, type); });
  }
  if (type == "std" && IsStarted(common)) game_.port.ReportStep("main_game_continue", 11);
  // A won story that is not started has returned above, so this is reported for one that was never
  // won.
  if (type == "ext" && !IsStarted(common)) game_.port.Report("StartBG");
  StartStory(game_, type);
}

void PlayChoiceDialog::Reset(const std::string& type) {
  // Reported when the question is asked, whatever the answer will be.
  if (type == "std") game_.port.ReportStep("main_game_reset", 10);
  game_.interface.dialogs.common.Ask("reset", [this, type] { RestartGame(game_, type); });
}
