#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/json.h"
#include "runtime/task.h"
#include "shell/profile_store.h"
#include "story/room.h"
#include "story/sound.h"

class Game;

// While a mini-game is played, the hint button gives way to the skip button and the bag to the panel that
// tells how it is played (`ifo_<name>`), and a stopwatch runs. `name` is that of its event: "cashier1" is won
// as `win_cashier1`.

// Call it when the mini-game starts, and whenever it comes into view again. True the first time.
bool MiniGameShow(Game& game, const std::string& name);
// It is left, or about to be won. The skip button remembers how far it has recharged. False when it wasn't
// being played.
bool MiniGameHide(Game& game, const std::string& name);
bool IsMiniGameRunning(const Game& game, const std::string& name);

// A mini-game: a board that is to be put in order, on a screen of its own or in a zoom zone. This is the
// frame that all of them share. It begins the board once, keeps it in the record of its win, so that it comes
// back as it was left, begins it anew when asked, lets it be skipped, and sees the winner off.
//
// A mini-game of its own derives from BoardGame below. It says what a press does to the board, and how the
// board looks.
class MiniGame {
 public:
  enum class Help { ResetAndSkip, None };

  // `place` is its scene or its zone, "mg_mgartists1" or "zz_boxes1"; it is won as `win_mgartists1`. `room`
  // is where the scene is left for, or where the zone lies.
  MiniGame(Game& game, const std::string& place, const std::string& room, Help help = Help::ResetAndSkip);
  virtual ~MiniGame() = default;
  MiniGame(const MiniGame&) = delete;
  MiniGame& operator=(const MiniGame&) = delete;

  // The story has come to it: the player is taken to its screen, or it appears in the open zone.
  void Begin();

  Tasks& tasks() const;

 protected:
  // --- What a game says of itself as it is built.

  // Something that lies in it and can be taken once it is won: `spr_<name>_<item>`, with its sparkle. What
  // comes `along` is taken with it. Whoever has the last one leaves.
  struct Prize {
    std::string item;
    std::vector<std::string> along = {};
  };
  enum class Handing { ByPress, WithTheWin };
  void Offer(const std::vector<Prize>& prizes, Handing handing = Handing::ByPress);
  // Nobody walks away from this one: there is no way back, and the travel map stays shut.
  void ShutIn();
  // Its record shows the board in order once it is won. That of others stays as it was before the last move.
  void KeepSolved() { keeps_solved_ = true; }
  // Music of its own, in place of the one that mini-games share.
  void PlayTo(const std::string& music) { music_ = music; }
  // It is won into that room, not back into its own.
  void WinInto(const std::string& room) { room_when_won_ = room; }

  // A press on that object is a move: a task that changes the board and shows it. The player waits until it
  // is over. `light` shines while the pointer is there.
  void Bind(const std::string& object, std::function<Task()> move, const std::string& light = "");
  // The same for what is pressed again and again: a dial, an arrow, a key. Presses that come during a move
  // are moves, too.
  void BindRepeated(const std::string& object, std::function<Task()> move, const std::string& light = "");
  // That piece can be carried: dragged, or picked up by one press and put down by the next. It hangs below
  // `obj_<name>_transporter` meanwhile, and is drawn where it lies when the move `put` is over.
  struct Carry {
    std::function<void()> take, over = {};  // it is picked up; it is carried over things
    std::function<Task()> put;
  };
  void BindPiece(const std::string& piece, const Carry& carry, const std::string& light = "");
  // The same for a move that begins by itself.
  Task Play(std::function<Task()> move);
  // For what is no move either: the board has changed. It is kept, and won when it is in order.
  void Moved();

  // The picture of the board, at once.
  virtual void Draw() = 0;
  // What can be seen of a beginning, a new one, a skip and a win. A skip ends with the board in order.
  virtual void Opened() {}   // its screen is there, at every visit
  virtual void Renewed() {}  // it has been begun anew
  virtual Task Appear();
  virtual Task Clear();
  virtual Task Solve();
  virtual Task Celebrate();
  // The board stays won, also in a saved game that comes back.
  virtual void DrawWon() {}
  // The hint's answer: what to press next, and where to put it, if anywhere.
  virtual std::string NextPress() const { return ""; }
  virtual std::string NextPlace() const { return ""; }
  // Something has to come first. Until then hint and bag stay; Begin() when it is there.
  virtual bool IsReady() const { return true; }

  bool IsRunning() const { return IsMiniGameRunning(game_, name_); }
  // An effect of the game by its word: "take" is aud_mg_<name>_take, or aud_mmg_zz_<name>_take in a zone.
  void Sound(const std::string& what) const;
  // An object of the game: Part("spr", "item", 3) is "spr_mgartists1_item_3".
  std::string Part(const std::string& kind, const std::string& part, int number = 0) const;

  Game& game_;

 private:
  virtual void Renew() = 0;  // the board as it begins
  virtual void Order() = 0;  // it is won, whoever did it: so the board is in order
  virtual bool IsSolved() const = 0;
  virtual void Write(Json& record) const = 0;
  virtual void Read(const Json& record) = 0;

  bool HasScene() const { return place_.starts_with("mg_"); }
  bool IsDue() const;  // all that has to come first is done
  bool LeavesWhenWon() const { return HasScene() && IsEmpty(); }
  bool IsEmpty() const;
  Json& record() const;
  void LoadScene();
  void OpenScene();
  std::string WayBack() const;
  void Reach(const std::string& object, const std::string& light);
  void PutBack();
  void Keep();
  void Take(const Prize& prize);
  void ShowPrizes();
  void Start();
  void Show();
  Task Enter();
  Task Reset();
  Task Skip();
  Task Win();

  const std::string place_, room_, name_, won_;
  const Help help_;
  std::string room_when_won_, music_ = Sound::kSceneMusic;
  std::vector<Prize> prizes_;
  Handing handing_ = Handing::ByPress;
  bool keeps_solved_ = false;
};

// A board from its record. One that makes no sense begins anew, as `start`.
template <class Board>
Board ReadBoard(const Json& record, const Board& start = {}) {
  try {
    Board saved = start;
    record.get_to(saved);
    if (saved.IsSound()) return saved;
  } catch (const Json::exception&) {
  }
  return start;
}

// A mini-game whose board is a plain value. IsWon() is how it ends, IsSound() what a saved one must be like;
// its fields are what is saved. One that can still be seen when it is won has Solve(), which puts it in
// order.
template <class Board>
class BoardGame : public MiniGame {
 public:
  BoardGame(Game& game, const std::string& place, const std::string& room, Help help = Help::ResetAndSkip,
            const Board& start = {})
      : MiniGame(game, place, room, help), board(start), start_(start) {}

 protected:
  Board board;

 private:
  void Renew() final { board = start_; }
  void Order() final {
    if constexpr (requires { board.Solve(); }) {
      if (!board.IsWon()) board.Solve();
    }
  }
  bool IsSolved() const final { return board.IsWon(); }
  void Write(Json& record) const final { record.update(Json(board)); }
  void Read(const Json& record) final { board = ReadBoard(record, start_); }

  const Board start_;
};
