#include "story/talk.h"

#include <utility>

#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr double kFigureSeconds = 0.3;

std::string Gift(const std::string& room, const std::string& item) { return "spr_" + room + "_" + item; }

// "str_theaterhall1_corey1_1_2" is said by "aud_corey1_1_2_voc".
std::string VoiceOf(const Game& game, const std::string& text) {
  const std::string name = text.substr(text.find('_', sizeof "str_" - 1) + 1);
  return "audio/" + game.chapter.Home() + "/voc/aud_" + name + "_voc";
}

void HoldOut(Game& game, const std::string& room, const std::string& item) {
  const std::string gift = Gift(room, item);
  if (!game.scene.HasObject(gift)) {
    game.scene.MakeStored(gift, Kind::Plain).Picture("things/" + item).Size({120, 120});
  }
  game.interface.dialog_character.HoldOut(gift);
  game.story.sound.Effect("aud_rm_" + room + "_take_stuff");
}

}  // namespace

Task Talk(Game& game, std::string room, story::Conversation talk) {
  CharacterDialog& dialog = game.interface.dialog_character;
  const std::string event = "dlg_" + room + "_" + talk.name;
  game.interface.blackbartext.Hide();
  game.interface.InterfaceSetVisible(false);
  game.Lock(true);  // the conversation lies above it
  if (!talk.figure.empty()) game.scene.Fade(talk.figure, 0, kFigureSeconds);
  // Its music goes with it, not behind it.
  story::Sequel sequel = talk.sequel;
  if (const std::string music = std::exchange(sequel.soundtrack, ""); !music.empty()) {
    game.story.sound.PlayAudio("mus", music, false, 0, sequel.soundtrack_seconds);
  }

  dialog.Open(event, talk.Speakers());
  for (std::size_t line = 1; line <= talk.looks.size() && !dialog.was_skipped(); ++line) {
    const std::string text = "str_" + room + "_" + talk.name + "_" + std::to_string(line);
    game.story.sound.PlayAudio("voc", VoiceOf(game, text));
    if (line == talk.looks.size()) {
      for (const std::string& item : talk.gifts) HoldOut(game, room, item);
    }
    co_await dialog.Say(talk.looks[line - 1], text);
    game.story.sound.StopAllVoc();
  }
  std::vector<int> open;
  for (int question = 1; question <= talk.questions; ++question) open.push_back(question);
  while (!open.empty() && !dialog.was_skipped()) {
    const std::string stem = "str_" + room + "_" + talk.name;
    std::vector<std::string> texts;
    for (const int question : open) texts.push_back(stem + "_question_" + std::to_string(question));
    co_await dialog.Ask(texts);
    if (dialog.was_skipped()) break;
    const std::string answer = stem + "_answer_" + std::to_string(open[dialog.chosen()]);
    open.erase(open.begin() + std::ptrdiff_t(dialog.chosen()));
    game.story.sound.PlayAudio("voc", VoiceOf(game, answer));
    co_await dialog.Say(talk.looks.back(), answer);
    game.story.sound.StopAllVoc();
  }
  co_await dialog.Close();

  game.interface.InterfaceSetVisible(true);
  if (!talk.figure.empty()) game.scene.Fade(talk.figure, 1, kFigureSeconds);
  game.Lock(false);
  // All at once, so that nothing given can be lost with the window.
  for (const std::string& item : talk.gifts) game.progress.SetEventDone("get_" + item);
  game.complete(event);
  for (const std::string& item : talk.gifts) game.events.CallEventHandler("get_" + item);
  if (!talk.gifts.empty()) GetObjectSfx(game);
  const std::string remark = "bbt_" + room + "_dlg_" + talk.name;
  if (sequel.remark.empty() && game.app.strings.Has(remark)) sequel.remark = remark;
  game.story.stage.Follow(sequel, [&game] { game.story.stage.GoOn(); });
}

void BindTalk(Game& game, const std::string& room, const story::Conversation& talk) {
  for (const std::string& item : talk.gifts) {
    game.events.AddSubscriber("get_" + item, [&game, gift = Gift(room, item), item] {
      game.story.stage.Receive(item, game.scene.HasObject(gift) ? gift : "");
    });
  }
  HintRecord record;
  record.type = "click";
  record.room = record.clk_obj = "rm_" + room;
  game.story.stage.hint["dlg_" + room + "_" + talk.name] = record;
}
