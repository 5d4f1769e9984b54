/*
 * Builds the dialogs of the player's account as tables: signing in, the small forms, the page that
 * shows what the account holds, and the birthday. A send press gathers what was typed, Ask puts
 * the dialog into its waiting mode and passes the wish to the platform, and the answer either
 * closes the dialog or makes it ready again. Tell then refreshes the account page and shows what
 * follows. The platform keeps the account itself, so the page reads it anew at each fill.
 */
#include <cstdlib>
#include <memory>
#include <utility>

#include "interface/dialogs/day_wheels.h"
#include "interface/dialogs/tables.h"
#include "shell/app.h"
#include "shell/game.h"

// What is typed here goes to the account service and nowhere else. What that answers is what the player is
// told.

namespace {

constexpr double kGreetingSeconds = 0.3;
constexpr int kFirstAppleSystem = 13;

using Typed = Platform::Typed;

const Dialog::Field kMail{"mail"}, kPassword{"password", 60, Dialog::Field::Hidden},
    kAgain{"again", 60, Dialog::Field::Hidden};

// Something to be filled in and sent.
const struct Form {
  // The tables' handlers keep references to these forms, so they must live as long as the dialogs;
  // here they are constants of the file.
  std::string dialog, wish;
  std::vector<Dialog::Field> fields;
  std::string done;  // the message or the dialog that follows when the account agrees
} kSignIn{"signin", "signin", {kMail, kPassword}, ""},
    kForms[] = {
        {"forgot", "recover", {kMail}, "resetpassword"},
        {"resetpassword", "password", {kPassword, kAgain}, "password_changed"},
        {"passwordchange", "password", {kPassword, kAgain}, "password_changed"},
        {"mailchange", "mail", {kMail}, "mail_changed"},
};

// `done` is the message or the dialog that follows a yes, `refused` the message of a plain no.
void Tell(Dialogs& dialogs, const std::string& answer, const std::string& done, const std::string& refused) {
  dialogs.Get("myaccount").Refresh();
  if (answer == "complete") return dialogs.Show(done);
  if (answer == "error") return dialogs.Show(refused);
  // Another answer may itself be the name of a message; one that is not known shows nothing.
  if (SystemMessage::Has(answer)) dialogs.Show(answer);
}

void ShowPurpose(Game& game, const std::string& dialog) {
  const std::string about = "dialog_" + dialog + "_about";
  game.scene["txt_" + about].TextId("str_" + about);
  game.scene["txt_dialog_" + dialog + "_others"].Visible(true);
}

// The dialog stays until the account agrees, so that nothing has to be typed again.
void Ask(Game& game, const std::string& name, const std::string& wish, const Typed& typed,
         const std::string& done) {
  Dialogs& dialogs = game.interface.dialogs;
  dialogs.Get(name).Show("waiting");
  // Show has just written the purpose into this text, so the waiting line has to come after it.
  game.scene["txt_dialog_" + name + "_about"].TextId("str_account_waiting");
  game.scene["txt_dialog_" + name + "_others"].Visible(false);  // it stands over buttons that are gone
  game.app.platform->AskAccount(wish, typed, [&dialogs, name, done](const std::string& answer) {
    Dialog& dialog = dialogs.Get(name);
    if (answer == "complete") dialog.Close();
    // The player may have cancelled meanwhile, and then it stays away. Show without a mode takes
    // that of the first button, "ready", which brings the buttons and the purpose back; as the
    // dialog is still up, the typed text is kept.
    if (dialog.IsShown()) dialog.Show();
    Tell(dialogs, answer, done, name == kSignIn.dialog ? "try_sign_error" : "account_error");
  });
}

void Send(Game& game, const Form& form) {
  Dialogs& dialogs = game.interface.dialogs;
  Typed typed;
  for (const Dialog::Field& field : form.fields) {
    typed[field.name] = dialogs.Get(form.dialog).field(field.name).text();
  }
  // Nobody sees a password, so it is typed twice.
  if (typed.contains("again") && typed["again"] != typed["password"]) return dialogs.Show("password_differs");
  // The second password was there for the comparison; it is not sent.
  typed.erase("again");
  Ask(game, form.dialog, form.wish, typed, form.done);
}

TableDialog::Table MakeForm(Game& game, const Form& form) {
  return {.name = form.dialog,
          .buttons = {{"send", [&game, &form] { Send(game, form); }, "ready"}, {"cancel"}},
          .fields = form.fields,
          .enter = "send",
          .open = [&game, &form] { ShowPurpose(game, form.dialog); }};
}

// Phones with an older system can't sign in there. They call themselves "iOS 12.4".
bool HasApple(const Config& config) {
  const std::string system = config.Text("system_version");
  const std::size_t blank = system.find(' ');
  // For "iOS 12.4" the blank is at 3 and atoi reads 12, which is below 13, so there is no button.
  // A text without a blank, or another platform, keeps it.
  if (config.Text("platform") != "ios" || blank == std::string::npos) return true;
  return std::atoi(system.c_str() + blank) >= kFirstAppleSystem;
}

TableDialog::Table MakeSignIn(Game& game) {
  TableDialog::Table table = MakeForm(game, kSignIn);
  // These ask under the name of the sign-in dialog with nothing typed; the wish becomes
  // "signin_fb" and so on.
  for (const std::string source : {"fb", "apple", "google"}) {
    if (source == "apple" && !HasApple(game.app.config)) continue;
    const auto sign_in = [&game, source] { Ask(game, "signin", "signin_" + source, {}, ""); };
    table.buttons.push_back({source, sign_in, "ready"});
  }
  table.buttons.push_back({"forgot", [&game] { game.interface.dialogs.Show("forgot"); }, "ready"});
  return table;
}

// Without an account a default one stands in, so the callers need not ask first.
Platform::Account Account(Game& game) { return game.app.platform->SignedIn().value_or(Platform::Account{}); }

TableDialog::Table MakeBirthday(Game& game) {
  const std::string name = "birthdaychange";
  // Both handlers share the wheels. They are made at the first opening, when the dialog's objects
  // are loaded, and stay at one address because their own handlers point to them.
  const auto wheels = std::make_shared<std::optional<DayWheels>>();
  const auto send = [&game, name, wheels] {
    Ask(game, name, "birthday", {{"birthday", (*wheels)->Chosen()}}, "");
  };
  const auto open = [&game, name, wheels] {
    ShowPurpose(game, name);
    // Open runs before the window goes up, so a dialog already shown is going into its waiting
    // mode or coming back from it: the day on the wheels is kept.
    if (game.interface.dialogs.Get(name).IsShown()) return;
    if (!*wheels) wheels->emplace(game.scene, "scc_dialog_" + name);
    (*wheels)->Choose(Account(game).birthday);
  };
  return {.name = name,
          .frame = "wood",
          .buttons = {{"send", send, "ready"}, {"cancel"}},
          .enter = "send",
          .open = open};
}

// --- The account's own page

void FillPage(Game& game) {
  Scene& scene = game.scene;
  const Platform::Account account = Account(game);
  scene["txt_dialog_myaccount_name"].Words(account.name);
  scene["txt_dialog_myaccount_temporary"].Visible(account.is_temporary);
  scene["txt_dialog_myaccount_mail"].Words(account.mail);
  Ref birthday = scene["txt_dialog_myaccount_birthday"];
  const std::string& day = account.birthday;  // 1999-12-31
  // Ten characters are taken for a full date: "1999-12-31" becomes "31.12.1999".
  if (day.size() == 10) {
    birthday.Words(day.substr(8) + "." + day.substr(5, 2) + "." + day.substr(0, 4));
  } else {
    birthday.TextId("str_myaccount_not_specified");
  }
}

TableDialog::Table MakePage(Game& game) {
  Dialogs& dialogs = game.interface.dialogs;
  const auto open = [&dialogs](const std::string& name) { return [&dialogs, name] { dialogs.Show(name); }; };
  const auto read = [&dialogs](const std::string& paper) {
    return [&dialogs, paper] { dialogs.privacy.Show(paper); };
  };
  std::vector<Dialog::Check> sexes;
  for (const std::string sex : {"male", "female", "other"}) {
    const auto change = [&game, &dialogs, sex] {
      game.app.platform->AskAccount("sex", {{"sex", sex}}, [&dialogs](const std::string& answer) {
        Tell(dialogs, answer, "", "account_error");
      });
    };
    // The light follows the account, not the press: it moves when a refresh finds the new value
    // there.
    sexes.push_back({sex, [&game, sex] { return Account(game).sex == sex; }, change});
  }
  const auto greet = [&game, &dialogs] {
    Dialog& page = dialogs.Get("myaccount");
    page.After(kGreetingSeconds, [&game, &dialogs, &page] {
      // The page may have been closed during the wait.
      if (page.IsShown()) dialogs.Show(game.app.platform->SignedIn() ? "account_info" : "signin");
    });
  };
  const auto show_information = [&game](bool on) {
    game.scene["obj_dialog_myaccount_popup"].Visible(on).Input(on);
  };
  const auto flip = [&game, show_information] {
    Ref slip = game.scene["obj_dialog_myaccount_popup"];
    show_information(!slip->visible);
    slip.OnPress([show_information] { show_information(false); });
  };
  return {.name = "myaccount",
          .frame = "wood",
          .buttons = {{"password", open("passwordchange")},
                      {"mail", open("mailchange")},
                      {"birthday", open("birthdaychange")},
                      {"information", flip},
                      {"terms", read("terms")},
                      {"policy", read("policy")},
                      {"close"}},
          .checks = sexes,
          .open = greet,
          .fill = [&game] { FillPage(game); },
          .close = [show_information] { show_information(false); }};
}

}  // namespace

void AddAccount(Game& game, Dialogs& dialogs) {
  dialogs.Add(MakeSignIn(game));
  for (const Form& form : kForms) dialogs.Add(MakeForm(game, form));
  dialogs.Add(MakePage(game));
  dialogs.Add(MakeBirthday(game));
}
