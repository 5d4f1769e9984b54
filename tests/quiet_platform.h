/*
 * Answers each question about energy, requests and time with a fixed value and drops the rest, so
 * that the game can run in tests without a real platform.
 */
#pragma once
#include "port/notifications.h"

// Grants everything and tells nobody. Tests change what they look at.
class QuietPlatform : public Platform {
 public:
  Energy CheckEnergy(const std::string&, const std::string&, const std::string&, bool) override {
    return Energy::Consents;
  }
  int EnergyTutorialSteps() const override { return 0; }
  std::optional<Balance> EnergyBalance() const override { return {}; }
  // The function is dropped uncalled, here and in AskAccount: a test that needs an answer has to
  // override it.
  void Ask(const std::string&, const std::string&, std::function<void(bool)>) override {}
  bool PortRequest(const std::string&, const std::string&, const std::string&) override { return true; }
  bool OpenLink(const std::string&) override { return false; }
  void SendEvent(const std::string&, const std::string&) override {}
  void MarketingPlacement(const std::string&, const std::string&) override {}
  void Notify(const std::vector<Notification>&) override {}
  double SecondOfDay() const override { return 0; }
  void AskAccount(const std::string&, const Typed&, std::function<void(const std::string&)>) override {}
};
