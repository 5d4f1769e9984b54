/*
 * Keeps a list of accounts and which of them is signed in, and answers the wishes of an account
 * dialog with short words such as "complete" or "mail_wrong". Ask handles signing in and out and
 * recovery itself, and passes other wishes to Change, which edits the account signed in. Load and
 * Save turn the same state from and into JSON.
 */
#include "port/accounts.h"

#include <algorithm>

#include "runtime/json.h"

namespace {

using Account = Platform::Account;

// Somebody at some place: what else an address needs, only a letter can tell.
bool IsMail(const std::string& text) {
  const std::size_t at = text.find('@'), dot = text.rfind('.');
  return at != std::string::npos && at > 0 && at == text.rfind('@') && dot != std::string::npos &&
         dot > at + 1 && dot + 1 < text.size() && text.find(' ') == std::string::npos;
}

}  // namespace

void Accounts::Load(const Json& saved) {
  for (const Json& one : saved.at("known")) {
    accounts_.push_back({one.at("name"), one.at("mail"), one.at("birthday"), one.at("sex"), true});
  }
  // A number beyond the list would make SignedIn read past its end, so it is cut to the last
  // account.
  signed_in_ = std::min(saved.at("signed_in").get<std::size_t>(), accounts_.size());
}

Json Accounts::Save() const {
  Json known = Json::array();
  for (const Account& one : accounts_) {
    known.push_back({{"name", one.name}, {"mail", one.mail}, {"birthday", one.birthday}, {"sex", one.sex}});
  }
  return {{"known", known}, {"signed_in", signed_in_}};
}

std::optional<Account> Accounts::SignedIn() const {
  if (signed_in_ == 0) return {};
  return accounts_[signed_in_ - 1];
}

Account* Accounts::FindMail(const std::string& mail) {
  const auto found = std::find_if(accounts_.begin(), accounts_.end(),
                                  [&mail](const Account& one) { return one.mail == mail; });
  // The pointer holds only until the list grows, as push_back may move the accounts.
  return found == accounts_.end() ? nullptr : &*found;
}

void Accounts::SignIn(const std::string& mail) {
  if (!FindMail(mail)) {
    accounts_.push_back({.name = mail.substr(0, mail.find('@')), .mail = mail, .is_temporary = true});
  }
  // Searched again, because the account may just have been added; the distance from the first one,
  // plus 1, is its number.
  signed_in_ = std::size_t(FindMail(mail) - accounts_.data()) + 1;
}

std::string Accounts::Ask(const std::string& wish, const Platform::Typed& typed) {
  const auto word = [&typed](const std::string& field) {
    const auto found = typed.find(field);
    return found == typed.end() ? "" : found->second;
  };
  if (wish == "signin") {
    if (!IsMail(word("mail")) || word("password").empty()) return "error";
    SignIn(word("mail"));
  } else if (wish.starts_with("signin_")) {
    SignIn("player@" + wish.substr(wish.find('_') + 1) + ".example");
  } else if (wish == "signout") {
    signed_in_ = 0;
  } else if (wish == "recover") {
    if (!IsMail(word("mail"))) return "mail_wrong";
    if (!FindMail(word("mail"))) return "mail_notfound";
  } else if (wish == "password") {
    if (word("password").empty()) return "error";
  } else {
    // The wish doubles as the name of the typed field that holds the new value.
    return Change(wish, word(wish));
  }
  return "complete";
}

std::string Accounts::Change(const std::string& what, const std::string& value) {
  if (signed_in_ == 0) return "error";
  Account& mine = accounts_[signed_in_ - 1];
  if (what == "mail") {
    if (!IsMail(value)) return "mail_wrong";
    // Giving one's own address again is no clash.
    if (const Account* const other = FindMail(value); other && other != &mine) return "mail_used";
    mine.mail = value;
  } else if (what == "birthday") {
    mine.birthday = value;
  } else if (what == "sex") {
    mine.sex = value;
  } else {
    return "error";
  }
  return "complete";
}
