#pragma once
#include <string>
#include <vector>

class Game;

// Which actions were done last, for whoever gives them their sounds: the newest stands first.
class SoundBoard {
 public:
  SoundBoard(Game& game, const std::string& parent);

 private:
  static constexpr std::size_t kLines = 5;
  void SoundHelperShow(const std::string& action);

  Game& game_;
  std::vector<std::string> done_{kLines};
};
