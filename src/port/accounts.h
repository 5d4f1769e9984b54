#pragma once
#include <optional>
#include <string>
#include <vector>

#include "port/platform.h"
#include "runtime/json_fwd.h"

// The accounts that the stand-in knows. It keeps no passwords, so that any will do; whoever signs in with an
// unknown address gets an account.
class Accounts {
 public:
  void Load(const Json& saved);
  Json Save() const;

  std::optional<Platform::Account> SignedIn() const;
  std::string Ask(const std::string& wish, const Platform::Typed& typed);  // gives the answer

 private:
  Platform::Account* FindMail(const std::string& mail);
  void SignIn(const std::string& mail);
  std::string Change(const std::string& what, const std::string& value);

  std::vector<Platform::Account> accounts_;
  std::size_t signed_in_ = 0;  // counted from 1; 0: nobody
};
