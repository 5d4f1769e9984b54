#pragma once
#include <memory>

#include "interface/reveal.h"

class Game;

// What opens over the extras room: a picture that is closed by a press beside it, by its cross and by the
// back key. Its file is rm_extra/<name>.xml.
class ExtraScreen {
 public:
  ExtraScreen(Game& game, const std::string& name);
  virtual ~ExtraScreen() = default;

  void Open();
  // The player's back key. False when the screen isn't open.
  virtual bool Back();

 protected:
  virtual void Opened() {}
  virtual void Closed() {}
  void Close();

  Game& game_;

 private:
  std::string object_;
  Reveal reveal_;
};

std::shared_ptr<ExtraScreen> MakeMusicPlayer(Game& game);
std::shared_ptr<ExtraScreen> MakeWallpapers(Game& game);
