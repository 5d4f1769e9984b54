#include "port/platform.h"

#include <cstdio>
#include <ctime>

#include "port/accounts.h"
#include "port/energy_bank.h"
#include "port/notifications.h"
#include "runtime/files.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "runtime/web_page.h"

namespace {

// Stands in for the services of a phone, keeps what they would keep in a file of its own, and writes to the
// debug log what it is told. For tests, and for a look at the free-to-play build:
//
//   services          refuse: every answer is no; fail: there are no answers
//   services_seconds  how late the answers come
//   services_energy, services_store, services_panels, services_links and so on
//                     the same as `services`, for one of them; "grant" where the others are in trouble, for
//                     energy that costs nothing, and for a screensaver; "cancel" for an account that the
//                     player won't sign in to
//   energy_tutorial   how many lessons about energy were learned
//   energy_points, energy_gift
//                     the balance, of 50, and the seconds until the next gift
//   now, second_of_day
//                     the time, when it is not to be the real one
//   log_reports       0: the log is spared what is told
//   offline           1: there is no network
//   heartbeat         how many seconds after a chapter's begin the server fails, for ten seconds
//   start             0: the game may not begin yet
//   loading           1: what is sold is still being looked up
//   news              a message for the player, for example serverversion
//   user              the player's number; -1: nobody is known
class LocalPlatform : public Platform {
 public:
  LocalPlatform(const Config& config, Clock after, const std::string& file, bool opens_links)
      : config_(config), after_(std::move(after)), file_(file), opens_links_(opens_links) {
    Remember();
  }
  ~LocalPlatform() override {
    if (config_.Is("freetoplay")) Save();
  }

  // Only the free-to-play build has costs; elsewhere nobody is asked.
  Energy CheckEnergy(const std::string& cost_class, const std::string&, const std::string&,
                     bool only_check) override {
    const std::string manner = Manner("energy");
    if (!config_.Is("freetoplay") || manner == "grant") return Energy::Consents;
    if (manner == "fail" || config_.Number("services_seconds") > 0) return Energy::Silent;
    if (manner == "refuse" || !energy_.CanPay(cost_class, Now())) return Energy::Refuses;
    if (!only_check) {
      energy_.Pay(cost_class, Now());
      Save();
      Say("energy");
    }
    return Energy::Consents;
  }
  std::optional<Balance> EnergyBalance() const override {
    if (!config_.Is("freetoplay")) return {};
    return energy_.Count(Now());
  }
  std::vector<Lot> Lots() const override { return energy_.Lots(); }
  int Purchases() const override { return energy_.purchases(); }
  int EnergyTutorialSteps() const override { return energy_.lessons; }
  void SetEnergyTutorialSteps(int steps) override {
    energy_.lessons = steps;
    Save();
  }

  std::optional<Account> SignedIn() const override { return accounts_.SignedIn(); }
  void AskAccount(const std::string& wish, const Typed& typed,
                  std::function<void(const std::string&)> then) override {
    Tell("asked account", wish);
    const std::string manner = Manner("account");
    if (manner == "fail") return;
    std::string answer = manner == "refuse" ? "error" : manner == "cancel" ? "canceled" : "";
    if (answer.empty()) {
      answer = accounts_.Ask(wish, typed);
      Save();
    }
    InTime([then = std::move(then), answer] { then(answer); });
  }

  // What was asked for is done at once: a late answer may not find the chapter any more that waits for it.
  void Ask(const std::string& service, const std::string& what, std::function<void(bool)> then) override {
    Tell("asked " + service, what);
    const std::string manner = Manner(service);
    if (manner == "fail") return;
    if (service == "network") return FindNetwork(std::move(then), 5);
    const bool is_done = manner != "refuse" && Do(service, what);
    InTime([this, service, then = std::move(then), is_done] {
      then(is_done);
      if (is_done && service == "store") Say("energy");
    });
  }

  bool PortRequest(const std::string& kind, const std::string& action,
                   const std::string& parameter) override {
    Tell("request " + kind, action + (parameter.empty() ? "" : " " + parameter));
    if (kind == "init") PlanHeartbeat();
    const bool is_for_sale = kind == "energy_panel" || kind == "shop" || kind == "tutorial";
    return (!is_for_sale || config_.Is("freetoplay")) && IsGranted("panels");
  }
  bool OpenLink(const std::string& address) override {
    Tell("link", address);
    if (!IsGranted("links")) return false;
    return opens_links_ ? OpenWebPage(address) : IsWebAddress(address);
  }

  void SendEvent(const std::string& name, const std::string& fields) override { Tell(name, fields); }
  bool IsOnline() const override { return !config_.Is("offline"); }
  bool MayStart() const override { return config_.Number("start", 1) != 0; }
  bool IsLoaded() const override { return !config_.Is("loading") && !is_gone_; }
  std::string News() const override {
    const bool is_cut_off = config_.Is("freetoplay") && !IsOnline();  // it can't do without
    return config_.Text("news", is_cut_off ? "netexit" : "");
  }
  std::string Text(const std::string& which) const override {
    if (which != "personaldata") return "";
    std::string known;
    if (config_.Is("freetoplay")) known = "energy " + std::to_string(energy_.Count(Now()).points);
    if (const std::optional<Account> account = accounts_.SignedIn()) {
      known += (known.empty() ? "" : ", ") + account->name + ", " + account->mail;
      if (!account->birthday.empty()) known += ", born " + account->birthday;
    }
    return known;
  }
  std::string UserId() const override { return config_.Text("user", "UNKNOWN"); }
  void MarketingPlacement(const std::string& placement, const std::string& detail) override {
    Tell("placement " + placement, detail);
  }
  void Notify(const std::vector<Notification>& list) override {
    for (const Notification& next : list) {
      Tell("notification " + next.type, "in " + std::to_string(long(next.seconds)) + " s");
    }
  }

  double SecondOfDay() const override {
    const std::time_t now = std::time(nullptr);
    const std::tm& time = *std::localtime(&now);
    return config_.Number("second_of_day", time.tm_hour * 3600 + time.tm_min * 60 + time.tm_sec);
  }

 private:
  double Now() const { return config_.Number("now", double(std::time(nullptr))); }

  // Carry out what was asked for. False when it can't be done.
  bool Do(const std::string& service, const std::string& what) {
    if (service == "screensaver") return Manner(service) == "grant";  // there is nothing that would show it
    if (service == "store") {
      if (!energy_.Buy(what, Now())) return false;
      Save();
    }
    if (service == "consent" && what == "forget") Forget();
    return true;
  }
  // Energy is no personal data, and some of it was paid for.
  void Forget() {
    accounts_ = {};
    if (!ReadWholeFile(file_)) return;
    Save();
    std::remove((file_ + ".old").c_str());
  }

  // It is looked for again every second, for a while.
  void FindNetwork(std::function<void(bool)> then, int seconds) const {
    if (!IsOnline() && seconds > 0) {
      return after_(1, [this, then = std::move(then), seconds] { FindNetwork(then, seconds - 1); });
    }
    then(IsOnline());
    if (IsOnline()) Say("network");
  }

  void PlanHeartbeat() {
    is_gone_ = false;
    const double seconds = config_.Number("heartbeat");
    if (seconds <= 0) return;
    after_(seconds, [this] {
      is_gone_ = true;
      after_(10, [this] { is_gone_ = false; });
      Say("heartbeat");
    });
  }

  void Remember() {
    if (const std::optional<std::string> text = ReadWholeFile(file_)) {
      try {
        const Json saved = Json::parse(*text);
        energy_.Load(saved.at("energy"));
        accounts_.Load(saved.at("accounts"));
      } catch (const Json::exception& fault) {
        Log(file_ + ": " + fault.what());
        SetAside(file_);
      }
    }
    energy_.lessons = int(config_.Number("energy_tutorial", energy_.lessons));
    const Balance balance = energy_.Count(Now());
    energy_.SetPoints(int(config_.Number("energy_points", balance.points)), Now());
    energy_.SetGift(config_.Number("energy_gift", balance.gift_seconds), Now());
  }
  void Save() const {
    if (file_.empty()) return;
    const Json all{{"energy", energy_.Save()}, {"accounts", accounts_.Save()}};
    ReplaceFile(file_, all.dump(1, ' ', false, Json::error_handler_t::replace));
  }

  // Answer as late as the services are.
  void InTime(std::function<void()> answer) const {
    if (const double seconds = config_.Number("services_seconds"); seconds > 0) {
      after_(seconds, std::move(answer));
    } else {
      answer();
    }
  }
  void Say(const std::string& what, const std::string& name = "") const {
    if (says) says(what, name);
  }
  std::string Manner(const std::string& service) const {
    return config_.Text("services_" + service, config_.Text("services"));
  }
  bool IsGranted(const std::string& service) const {
    const std::string manner = Manner(service);
    return manner != "refuse" && manner != "fail";
  }
  void Tell(const std::string& what, const std::string& detail) const {
    if (config_.Is("log_reports")) Log("report: " + what + " " + detail);
  }

  const Config& config_;
  const Clock after_;
  const std::string file_;
  const bool opens_links_;
  bool is_gone_ = false;  // the server
  EnergyBank energy_;
  Accounts accounts_;
};

}  // namespace

std::unique_ptr<Platform> MakeLocalPlatform(const Config& config, Clock after, const std::string& file,
                                            bool opens_links) {
  return std::make_unique<LocalPlatform>(config, std::move(after), file, opens_links);
}
