/*
 * Plays the account, rating and purchase dialogs with a bot's keys and clicks, against a platform
 * that answers by script. SetUp puts the ScriptedAccount in place before Begin, and keeps a raw
 * pointer to it while the app owns it. A test opens a dialog, fills it in, compares `asked` with
 * what should have been sent, and then uses Answer to run the callback that was stored. Top tells
 * which dialog or message the player is left with.
 */
#include "bot/bot_pointer.h"
#include "quiet_platform.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "small_game.h"

namespace {

// An account service that answers as the test wants, and writes down what it was asked.
class ScriptedAccount : public QuietPlatform {
 public:
  std::optional<Account> SignedIn() const override { return account; }
  void AskAccount(const std::string& wish, const Typed& typed,
                  std::function<void(const std::string&)> then) override {
    asked = wish;
    // The wish and its fields make one line, such as "mail mail=anna", which a test can compare as
    // a whole.
    for (const auto& [field, text] : typed) asked += " " + field + "=" + text;
    waiting = std::move(then);
  }
  void SendEvent(const std::string& name, const std::string& fields) override {
    // The blank after each event lets a test search for two that follow one another.
    events += name + fields + " ";
  }
  bool OpenLink(const std::string& address) override {
    opened = address;
    return true;
  }

  std::optional<Account> account = Account{.name = "Anna", .mail = "anna@lake.example"};
  std::string asked, events, opened;
  std::function<void(const std::string&)> waiting;
};

}  // namespace

class AccountTest : public SmallGameTest {
 protected:
  void SetUp() override {
    auto made = std::make_unique<ScriptedAccount>();
    // Taken before the move below, which leaves `made` empty.
    account = made.get();
    app->platform = std::move(made);
    Begin();
  }
  Dialogs& dialogs() { return game().interface.dialogs; }
  void Open(const std::string& name) {
    game().port.Request("dialog", "show", name);
    Run(1);
  }
  void Key(int key) {
    BotPointer(game()).BotSendKey(key);
    // Half a second of game time lets a dialog come or go before the next check.
    Run(0.5);
  }
  // Text travels as a message of its own, apart from the keys, and no game time passes here.
  void Type(const std::string& text) { game().messages.Send("Application_Text", {{"text", text}}); }
  void PressControl(const std::string& name) {
    // A failed assertion leaves this helper, but the test that called it goes on.
    ASSERT_TRUE(game().scene.HasObject("dialog_" + name)) << name;
    BotPointer(game()).BotMouseClick(MiddleOf(game(), "dialog_" + name));
    Run(0.5);
  }
  void Answer(const std::string& answer) {
    ASSERT_TRUE(account->waiting);
    // `waiting` is emptied before the callback runs, so a question asked from inside the callback
    // is kept for the next Answer.
    std::exchange(account->waiting, {})(answer);
    Run(0.5);
  }
  void CloseAll() {
    // Four tries at most, so a dialog that won't close fails the assertion instead of looping for
    // good.
    for (int i = 0; i < 4 && !Top().empty(); ++i) Key(kEscape);
    ASSERT_EQ(Top(), "");
  }
  std::string Words(const std::string& text) { return game().scene["txt_dialog_" + text]->text.words; }
  // The message or the dialog on top.
  std::string Top() {
    if (dialogs().system.IsTop()) {
      const std::string& id = game().scene["txt_dialog_system"]->text.id;
      // Cuts the prefix off: "str_dialog_system_mail_used" gives "mail_used".
      return id.substr(std::string("str_dialog_system_").size());
    }
    for (const auto& [name, dialog] : dialogs().by_name) {
      if (dialog->IsTop()) return name;
    }
    return "";
  }

  ScriptedAccount* account = nullptr;
};

TEST_F(AccountTest, KeysBelongToTheFieldThatIsOpen) {
  std::string keys, log;
  // Collects the keys that get past the dialogs; while a field is open there should be none.
  const auto heard = game().messages.Subscribe(
      "Event_Key", [&](const Json& fields) { keys += char(fields.at("key").get<int>()); });
  SetLogListener([&](const std::string& line) { log += line; });
  Open("signin");
  Type("anna@lake.exampleX");
  // The key 'X' adds no text, so a single Backspace removes the X typed before it and leaves the
  // address whole.
  Key('X');
  Key(kBackspace);
  Key(kTab);
  Type("tea for ");
  Type("two");
  EXPECT_EQ(keys, "");
  EXPECT_EQ(Words("signin_mail_field"), "anna@lake.example");
  // One dot for each of the 11 characters of "tea for two", blanks included; the second Type adds
  // to the first.
  EXPECT_EQ(Words("signin_password_field"), "•••••••••••");
  Key(kTab);
  Type("!");  // back in the first one
  Key(kBackspace);

  Open("like");  // another window lies over it
  // With "like" on top the sign-in fields get nothing: the text is lost, and the key goes through
  // to the subscriber.
  Type("Z");
  Key('Z');
  EXPECT_EQ(keys, "Z");
  Key(kEscape);
  Key(kEnter);
  EXPECT_EQ(account->asked, "signin mail=anna@lake.example password=tea for two");
  Answer("complete");
  EXPECT_EQ(Top(), "");

  Open("signin");
  // A dialog opened again must not bring back what was typed before.
  for (const char* field : {"mail", "password"}) EXPECT_EQ(dialogs().Get("signin").field(field).text(), "");
  // The listener writes to the local `log`, so it has to go before the test returns.
  SetLogListener({});
  EXPECT_EQ(log.find("tea"), std::string::npos);
}

TEST_F(AccountTest, ThePlayerIsToldWhatTheAccountAnswers) {
  // An empty `told` means that the dialog closes without a word. Where `told` is the dialog's own
  // name, as after "canceled", it stays open with no message over it.
  const struct {
    const char *dialog, *button, *wish, *answer, *told;
  } cases[] = {
      {"signin", "send", "signin mail= password=", "complete", ""},
      {"signin", "send", "signin mail= password=", "error", "try_sign_error"},
      {"signin", "fb", "signin_fb", "canceled", "signin"},
      {"signin", "google", "signin_google", "unknown", "signin"},
      {"signin", "apple", "signin_apple", "mail_notfound", "mail_notfound"},
      {"forgot", "send", "recover mail=", "mail_notfound", "mail_notfound"},
      {"forgot", "send", "recover mail=", "complete", "resetpassword"},
      {"resetpassword", "send", "password password=", "complete", "password_changed"},
      {"passwordchange", "send", "password password=", "error", "account_error"},
      {"mailchange", "send", "mail mail=", "mail_used", "mail_used"},
      {"mailchange", "send", "mail mail=", "complete", "mail_changed"},
      {"birthdaychange", "send", "birthday birthday=2021-01-01", "error", "account_error"},
      {"birthdaychange", "send", "birthday birthday=2021-01-01", "complete", ""},
  };
  for (const auto& [dialog, button, wish, answer, told] : cases) {
    SCOPED_TRACE(std::string(dialog) + " " + answer);
    Open(dialog);
    // PressControl adds the front part, so "signin" and "send" lead to
    // "dialog_signin_button_send".
    PressControl(dialog + std::string("_button_") + button);
    EXPECT_EQ(account->asked, wish);
    Key(kEnter);
    EXPECT_EQ(Top(), dialog) << "it waits, and sends nothing twice";
    Answer(answer);
    EXPECT_EQ(Top(), told);
    CloseAll();
  }
}

TEST_F(AccountTest, ATypingErrorCanBeMended) {
  Open("passwordchange");
  Type("one");
  Key(kTab);
  Type("won");
  Key(kEnter);
  EXPECT_EQ(Top(), "password_differs");
  // The two passwords are compared before the account is asked.
  EXPECT_EQ(account->asked, "");
  // Closes the message. The second field is still the open one, so three Backspaces clear "won".
  Key(kEnter);
  for (int i = 0; i < 3; ++i) Key(kBackspace);
  Type("one");
  Key(kEnter);
  EXPECT_EQ(account->asked, "password password=one");
  Answer("complete");
  Key(kEnter);

  Open("mailchange");
  Type("anna");
  Key(kEnter);
  Answer("mail_wrong");
  PressControl("system_button_right");
  ASSERT_EQ(Top(), "mailchange");
  // The dialog has kept "anna", so this completes the address.
  Type("@lake.example");
  Key(kEnter);
  EXPECT_EQ(account->asked, "mail mail=anna@lake.example");
}

TEST_F(AccountTest, ThePageShowsWhoIsSignedIn) {
  account->account->birthday = "1999-12-31";
  Open("myaccount");
  EXPECT_EQ(Top(), "account_info");
  Key(kEnter);
  EXPECT_EQ(Words("myaccount_name"), "Anna");
  EXPECT_EQ(Words("myaccount_birthday"), "31.12.1999");
  const auto is_lit = [this](const std::string& sex) {
    return game().scene["spr_dialog_myaccount_" + sex + "_check_light"]->opacity == 1;
  };
  PressControl("myaccount_male_check");
  EXPECT_EQ(account->asked, "sex sex=male");
  EXPECT_TRUE(is_lit("other")) << "not before the account agrees";
  // The test plays the service here: the stored account changes first, and the answer makes the
  // page read it again.
  account->account->sex = "male";
  Answer("complete");
  EXPECT_TRUE(is_lit("male"));
  EXPECT_FALSE(is_lit("other"));

  const auto is_explained = [this] { return game().scene["obj_dialog_myaccount_popup"]->visible; };
  PressControl("myaccount_button_information");
  EXPECT_TRUE(is_explained());
  PressControl("myaccount_button_information");
  EXPECT_FALSE(is_explained()) << "the slip leaves its button free";

  // The day is chosen on the wheels: February has no 31st.
  PressControl("myaccount_button_birthday");
  // Drags a wheel by `way` from its middle; downwards leads to earlier values, upwards to later
  // ones.
  const auto turn = [this](const std::string& wheel, float way) {
    BotPointer bot(game());
    const Point middle = MiddleOf(game(), "scc_dialog_birthdaychange_" + wheel);
    bot.BotMouseDown(middle);
    bot.BotMouseMove(middle + Point{0, way});
    game().scene.PointerRelease();
    Run(0.5);
  };
  // From December the long drag ends at January, the first month; the click 44 below the middle
  // then picks the one after it, February.
  turn("month", 900);
  BotPointer(game()).BotMouseClick(MiddleOf(game(), "scc_dialog_birthdaychange_month") + Point{0, 44});
  turn("day", -900);
  turn("day", -900);  // the last one stays, also for whoever goes on turning
  PressControl("birthdaychange_button_send");
  // 1999 is no leap year, so the day wheel ends at 28.
  EXPECT_EQ(account->asked, "birthday birthday=1999-02-28");

  account->account.reset();
  Answer("complete");
  Key(kEscape);
  Open("myaccount");
  EXPECT_EQ(Top(), "signin") << "nobody is";
}

TEST_F(AccountTest, GoodRatingsLeadToTheShop) {
  app->config.Set("page_store", "https://shop.example");
  const struct {
    std::string button;
    bool opens, stays;
  } cases[] = {{"star3", false, false}, {"star4", true, true}, {"like", true, true}, {"diss", false, false}};
  for (const auto& [button, opens, stays] : cases) {
    SCOPED_TRACE(button);
    // Otherwise a page opened in an earlier round would count for this one.
    account->opened.clear();
    Open("like");
    PressControl("like_button_" + button);
    Run(0.5);
    EXPECT_EQ(!account->opened.empty(), opens);
    EXPECT_EQ(Top(), stays ? "like" : "");
    CloseAll();
  }
  app->config.Set("page_store", "");
  Open("like");
  PressControl("like_button_like");
  EXPECT_EQ(Top(), "common") << "there is no page, and it says so";
  // The events of all rounds are strung together; this pair comes from the first, where "star3"
  // was pressed.
  EXPECT_NE(account->events.find("RateUsOpen{} RateUsAction{\"star_number\":3} "), std::string::npos);
}

TEST_F(AccountTest, TheEnergyPanelMakesWayForTheBill) {
  // Runs with the panel hidden and then shown: it must be gone while the bill is open, and come
  // back only if it was there before.
  for (const bool was_there : {false, true}) {
    if (was_there) game().port.Request("energy_panel", "show");
    Run(1);
    Open("promovesk");
    EXPECT_FALSE(game().interface.energy_panel.IsShown());
    PressControl("promovesk_button_poster");
    EXPECT_EQ(Top(), "");
    EXPECT_EQ(game().interface.energy_panel.IsShown(), was_there);
  }
}
