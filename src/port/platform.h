#pragma once
#include <memory>
#include <string>

#include "shell/config.h"

// What the machine and its services do for the game. A phone's bridge would stand here; this build has a
// local stand-in that always answers.
class Platform {
 public:
  virtual ~Platform() = default;

  // The energy service: may this action go on? It charges the cost when it consents, unless `only_check`.
  virtual bool CheckEnergy(const std::string& cost_class, const std::string& action,
                           const std::string& progress, bool only_check) = 0;
  virtual int EnergyTutorialSteps() const = 0;
  // A panel or dialog of the port layer, or a request to it.
  virtual void PortRequest(const std::string& request, const std::string& argument = "") = 0;
  virtual void SendEvent(const std::string& name, const std::string& fields) = 0;  // analytics
  virtual void MarketingPlacement(const std::string& placement, const std::string& detail) = 0;
};

std::unique_ptr<Platform> MakeLocalPlatform(const Config& config);
