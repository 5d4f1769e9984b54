#include "port/platform.h"

#include "runtime/log.h"

namespace {

// Everything is granted and nothing is sold. For tests and for a look at the free-to-play build:
//
//   energy           refuse: nothing that costs energy is granted (freetoplay only)
//   energy_tutorial  how many steps of the energy tutorial were seen
//   log_reports      1: requests and reports are written to the debug log
class LocalPlatform : public Platform {
 public:
  explicit LocalPlatform(const Config& config) : config_(config) {}

  bool CheckEnergy(const std::string&, const std::string&, const std::string&, bool) override {
    return !config_.Is("freetoplay") || config_.Text("energy") != "refuse";
  }
  int EnergyTutorialSteps() const override { return int(config_.Number("energy_tutorial")); }
  void PortRequest(const std::string& request, const std::string& argument) override {
    Report("request " + request, argument);
  }
  void SendEvent(const std::string& name, const std::string& fields) override { Report(name, fields); }
  void MarketingPlacement(const std::string& placement, const std::string& detail) override {
    Report("placement " + placement, detail);
  }

 private:
  void Report(const std::string& what, const std::string& detail) const {
    if (config_.Is("log_reports")) Log("report: " + what + " " + detail);
  }
  const Config& config_;
};

}  // namespace

std::unique_ptr<Platform> MakeLocalPlatform(const Config& config) {
  return std::make_unique<LocalPlatform>(config);
}
