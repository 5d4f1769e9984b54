#include "port/platform.h"

#include <ctime>

#include "port/notifications.h"
#include "runtime/log.h"
#include "runtime/web_page.h"

namespace {

// Everything is granted at once, nothing is sold, and what is told goes to the debug log. For tests, and for
// a look at the free-to-play build:
//
//   services          refuse: every answer is no; fail: there are no answers
//   services_seconds  how late the answers come
//   services_energy, services_store, services_panels, services_links and so on
//                     the same as `services`, for one of them; "grant" where the others are in trouble
//   energy_tutorial   how many steps of the energy tutorial were seen
//   energy_points, energy_gift
//                     the balance, of 50, and the seconds until the next gift
//   second_of_day     the time, when it is not to be the real one
//   log_reports       0: the log is spared what is told
//   offline           1: there is no network
//   start             0: the game may not begin yet
//   loading           1: what is sold is still being looked up
//   news              a message for the player, for example serverversion
//   user              the player's number; -1: nobody is known
class LocalPlatform : public Platform {
 public:
  LocalPlatform(const Config& config, Clock after, bool opens_links)
      : config_(config), after_(std::move(after)), opens_links_(opens_links) {}

  // Only the free-to-play build has costs; elsewhere nobody is asked.
  Energy CheckEnergy(const std::string&, const std::string&, const std::string&, bool) override {
    const std::string manner = Manner("energy");
    if (!config_.Is("freetoplay")) return Energy::Consents;
    if (manner == "fail" || config_.Number("services_seconds") > 0) return Energy::Silent;
    return manner == "refuse" ? Energy::Refuses : Energy::Consents;
  }
  int EnergyTutorialSteps() const override { return int(config_.Number("energy_tutorial")); }

  std::optional<Balance> EnergyBalance() const override {
    if (!config_.Is("freetoplay")) return {};
    return Balance{int(config_.Number("energy_points", 50)), 50, 300, 300, config_.Number("energy_gift")};
  }

  void Ask(const std::string& service, const std::string& what, std::function<void(bool)> then) override {
    Tell("asked " + service, what);
    const std::string manner = Manner(service);
    if (manner == "fail") return;
    const auto answer = [then = std::move(then), consents = manner != "refuse"] { then(consents); };
    if (const double seconds = config_.Number("services_seconds"); seconds > 0)
      return after_(seconds, answer);
    answer();
  }

  bool PortRequest(const std::string& kind, const std::string& action,
                   const std::string& parameter) override {
    Tell("request " + kind, action + (parameter.empty() ? "" : " " + parameter));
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
  bool IsLoaded() const override { return !config_.Is("loading"); }
  std::string News() const override {
    const bool is_cut_off = config_.Is("freetoplay") && !IsOnline();  // it can't do without
    return config_.Text("news", is_cut_off ? "netexit" : "");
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
  const bool opens_links_;
};

}  // namespace

std::unique_ptr<Platform> MakeLocalPlatform(const Config& config, Clock after, bool opens_links) {
  return std::make_unique<LocalPlatform>(config, std::move(after), opens_links);
}
