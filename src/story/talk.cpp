/*
 * Holds a conversation as a chain of coroutines: the lines, the questions, the closing of the
 * dialog, then the gifts and the sequel. A skip makes SayLines and AnswerQuestions return early,
 * while everything after them in Talk still runs. The gifts reach the stage through the handlers
 * that BindTalk subscribes, so it has to be called before the talk ends. The names of texts,
 * voices and sprites are all put together from the room, the talk and a number.
 */
#include "story/talk.h"

#include <utility>

#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr double kFigureSeconds = 0.3;

std::string Gift(const std::string& room, const std::string& item) { return "spr_" + room + "_" + item; }

// "str_theaterhall1_corey1_1_2" is said by "aud_corey1_1_2_voc".
std::string VoiceOf(const Game& game, const std::string& text) {
  // The search starts at 4, behind "str_", and finds the underscore that ends the room's name: at
  // 16 in the example above, which leaves "corey1_1_2".
  const std::string name = text.substr(text.find('_', sizeof "str_" - 1) + 1);
  return "audio/" + game.chapter.Home() + "/voc/aud_" + name + "_voc";
}

void HoldOut(Game& game, const std::string& room, const std::string& item) {
  const std::string gift = Gift(room, item);
  // A gift's sprite stays in the scene for BindTalk's handler to pass on; that of a thing merely
  // shown is deleted by Talk.
  if (!game.scene.HasObject(gift)) {
    game.scene.MakeStored(gift, Kind::Plain).Picture("things/" + item).Size({120, 120});
  }
  game.interface.dialog_character.HoldOut(gift);
}

// A line or an answer, with its voice.
Task Speak(Game& game, std::string look, std::string text) {
  game.story.sound.PlayAudio("voc", VoiceOf(game, text));
  co_await game.interface.dialog_character.Say(look, text);
  // Cuts off a voice that is longer than the player cared to listen.
  game.story.sound.StopAllVoc();
}

// `stem` begins the names of all texts: "str_theaterhall1_corey1_1".
Task SayLines(Game& game, std::string stem, std::string room, const story::Conversation& talk) {
  for (std::size_t line = 1; line <= talk.looks.size(); ++line) {
    if (game.interface.dialog_character.was_skipped()) co_return;
    // Things are held out with the last line only. After an earlier skip their sprites may not
    // exist, which Talk and BindTalk both check.
    if (line == talk.looks.size()) {
      for (const std::string& item : talk.gifts) HoldOut(game, room, item);
      for (const std::string& item : talk.shown) HoldOut(game, room, item);
      game.story.sound.Effect(talk.handing);
    }
    Task said = Speak(game, talk.looks[line - 1], stem + "_" + std::to_string(line));
    co_await said;
  }
}

// The player asks until there is nothing left to ask.
Task AnswerQuestions(Game& game, std::string stem, const story::Conversation& talk) {
  CharacterDialog& dialog = game.interface.dialog_character;
  std::vector<int> open;
  for (int question = 1; question <= talk.questions; ++question) open.push_back(question);
  while (!open.empty() && !dialog.was_skipped()) {
    std::vector<std::string> texts;
    for (const int question : open) texts.push_back(stem + "_question_" + std::to_string(question));
    co_await dialog.Ask(texts);
    if (dialog.was_skipped()) co_return;
    // `chosen()` is a place in the list, not the number of a question: once 1 is gone from {1, 2,
    // 3}, choosing 0 gives "_answer_2". So the name is made before the erase.
    const std::string answer = stem + "_answer_" + std::to_string(open[dialog.chosen()]);
    open.erase(open.begin() + std::ptrdiff_t(dialog.chosen()));
    // Answers keep the look of the last line, so a talk with questions needs at least one look.
    Task answered = Speak(game, talk.looks.back(), answer);
    co_await answered;
  }
}

// All at once, so that nothing given can be lost with the window.
void CompleteTalk(Game& game, const std::string& event, const story::Names& gifts) {
  // Each gift is recorded before any handler runs, so whatever answers to the event finds them all
  // done.
  for (const std::string& item : gifts) game.progress.SetEventDone("get_" + item);
  game.complete(event);
  for (const std::string& item : gifts) game.events.CallEventHandler("get_" + item);
  if (!gifts.empty()) GetObjectSfx(game);
}

}  // namespace

// Room and talk are copies in this coroutine's own frame; the helpers refer to this talk while
// they are awaited.
Task Talk(Game& game, std::string room, story::Conversation talk) {
  CharacterDialog& dialog = game.interface.dialog_character;
  const std::string name = room + "_" + talk.name, event = talk.Event(room), stem = "str_" + name;
  game.interface.blackbartext.Hide();
  game.interface.InterfaceSetVisible(false);
  game.Lock(true);  // the conversation lies above it
  if (!talk.figure.empty()) game.scene.Fade(talk.figure, 0, kFigureSeconds);
  game.story.sound.Effect(talk.coming);
  // Its music goes with it, not behind it.
  story::Sequel sequel = talk.sequel;
  // Emptied in the copy of the sequel, or Follow would start the same music again at the end.
  if (const std::string music = std::exchange(sequel.soundtrack, ""); !music.empty()) {
    game.story.sound.PlayAudio("mus", music, false, 0, sequel.soundtrack_seconds);
  }

  dialog.Open(event, talk.Speakers());
  Task lines = SayLines(game, stem, room, talk);
  co_await lines;
  Task answers = AnswerQuestions(game, stem, talk);
  co_await answers;
  co_await dialog.Close();
  game.story.sound.Effect(talk.going);
  for (const std::string& item : talk.shown) {
    if (game.scene.HasObject(Gift(room, item))) game.scene[Gift(room, item)].Delete();
  }

  game.interface.InterfaceSetVisible(true);
  if (!talk.figure.empty()) game.scene.Fade(talk.figure, 1, kFigureSeconds);
  game.Lock(false);
  CompleteTalk(game, event, talk.gifts);
  const std::string remark = "bbt_" + room + "_dlg_" + talk.name;
  // A sequel without a remark gets the one named after the talk, if there is such a text:
  // "bbt_theaterhall1_dlg_corey1" for corey1 in theaterhall1.
  if (sequel.remark.empty() && game.app.strings.Has(remark)) sequel.remark = remark;
  game.story.stage.Follow(sequel, [&game] { game.story.stage.GoOn(); });
}

void BindTalk(Game& game, const std::string& room, const story::Conversation& talk) {
  for (const std::string& item : talk.gifts) {
    game.events.AddSubscriber("get_" + item, [&game, gift = Gift(room, item), item] {
      // The empty name tells that the gift was never held out, as after an early skip.
      game.story.stage.Receive(item, game.scene.HasObject(gift) ? gift : "");
    });
  }
  const std::string scene = "rm_" + room;
  game.story.stage.PointTo(talk.Event(room), {.type = "click", .place = scene, .room = scene});
}
