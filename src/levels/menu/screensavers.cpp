/*
 * Puts two pictures together from the pieces found in the game, and lets the player save them as
 * files. The objects are made once; each refresh then reads the finds and shows what is there. Two
 * of the four chapters fill the pictures and two fill a row of small boxes below them, each
 * picture with its own row. A faint sketch is made at refresh and deleted at closing, and what is
 * whole is reported just before that.
 */
#include "interface/scene_view.h"
#include "levels/menu/menu.h"
#include "levels/menu/take_home.h"
#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr int kPieces = 6, kPerRow = 3, kChapters = 4;
constexpr Point kView{0, -38};  // the middle of a picture in its frame
constexpr float kScale = 0.48f;
constexpr Point kPicture{kWidestLayout * kScale, kScale* kDesignSize.y};
// Three columns and two rows, since 6 / 3 is a whole number. A count of pieces that doesn't fill
// its rows would give wrong heights here.
constexpr Point kPiece{kPicture.x / kPerRow, kPicture.y / (kPieces / kPerRow)};
constexpr Point kFirstSmall{-116, 188};
constexpr float kSmallStep = 60;
constexpr double kFadeSeconds = 0.3;
constexpr float kFaint = 0.16f;
constexpr const char* kSketch = "obj_screensavers_sketch";

// What each picture is made of. Both are views of the game itself.
const SceneView kPictures[] = {{"menu/rm_menu", {"spr_menu_town"}},
                               {"level2/rm_townsquare2", {"rm_townsquare2"}}};

// Two pictures that come together from their pieces. Chapters 1 and 2 hold the pieces themselves, the later
// ones those of the frames. Whoever has them all may take the second picture home as well.
class Screensavers {
 public:
  explicit Screensavers(Game& game) : game_(game) {
    // Chapters 1 and 2 hang their pieces below pictures 1 and 2. Chapters 3 and 4 hang theirs
    // below the same two, in the small row.
    for (int chapter = 1; chapter <= kChapters; ++chapter) {
      for (int piece = 0; piece < kPieces; ++piece)
        chapter <= 2 ? AddPiece(chapter, piece) : AddSmall(chapter, piece);
    }
    AddButtons(game, {{"obj_screensavers_btn_arrow_1", "next", [this] { Turn(); }, 23, ""},
                      {"obj_screensavers_btn_arrow_2", "previous", [this] { Turn(); }, 23, ""},
                      {"obj_screensavers_button_setscreensaver", "exit", [this] { Ask(); }}});
    // Matches shown_, which starts at 1; Turn relies on one picture being clear and the other
    // opaque.
    game.scene[View(2)].Opacity(0);
  }

  void Refresh() {
    Sketch();
    for (int chapter = 1; chapter <= kChapters; ++chapter) {
      for (int piece = 0; piece < kPieces; ++piece) {
        const bool is_found = IsFound(chapter, piece);
        const std::string name = Piece(chapter, piece);
        game_.scene[name].Opacity(is_found);
        // Only found pieces are drawn, as each of them needs the whole view. The small things of
        // chapters 3 and 4 have a fixed picture and need just their opacity.
        if (is_found && chapter <= 2) {
          ShowView(game_.app, game_.scene, name + "_picture", kPictures[chapter - 1], kPicture);
        }
      }
    }
    // Below a picture that is whole, empty boxes would say that something is missing in it.
    for (const int chapter : {3, 4}) {
      // Chapter 3 belongs to picture 1 and chapter 4 to picture 2. One find is enough to show the
      // text and all six boxes of that row.
      const bool is_begun = CountFound(chapter) > 0;
      game_.scene["txt_screensavers_more_" + std::to_string(chapter - 2)].Visible(is_begun);
      for (int piece = 0; piece < kPieces; ++piece)
        game_.scene[Piece(chapter, piece) + "_hollow"].Visible(is_begun);
    }
    ShowState();
  }

  void Clear() { game_.scene[kSketch].Delete(); }

  // Which pictures are whole by now.
  void Report() const {
    std::string whole;
    for (const int number : {1, 2}) {
      // The numbers are joined with a comma after each, so both pictures give "1,2," and the
      // second alone "2,". Chapters 3 and 4 don't count here.
      if (CountFound(number) == kPieces) whole += std::to_string(number) + ",";
    }
    game_.port.Report("PuzzleCollected",
                      {{"puzzle_completed_id", whole.empty() ? "Not Puzzles Done" : whole}});
  }

 private:
  static std::string View(int number) { return "obj_screensavers_collect_" + std::to_string(number); }
  // Pieces count from 0 in the loops but from 1 in names: chapter 2, piece 0 ends in "_2_1".
  // IsFound shifts the number in the same way, so object and find stay in step.
  static std::string Piece(int chapter, int piece) { return View(chapter) + "_" + std::to_string(piece + 1); }
  bool IsFound(int chapter, int piece) const {
    return game_.story.finds.IsGet("get_screensaver_" + std::to_string(chapter) + "_" +
                                   std::to_string(piece + 1));
  }

  void AddPiece(int number, int piece) {
    // Offsets from the middle of the picture. Piece 4 is in column 1 and row 1, which gives x = 0
    // and half a piece downwards; piece 0 lies a whole piece to the left and half a piece up.
    const Point place{float(piece % kPerRow) * kPiece.x - kPiece.x,
                      (float(piece / kPerRow) - 0.5f) * kPiece.y};
    const std::string name = Piece(number, piece);
    game_.scene.Make(name, Kind::Plain, View(number))
        .Position(kView + place)
        .Clip(Rect{-kPiece.x / 2, -kPiece.y / 2, kPiece.x, kPiece.y})
        .Input(false);
    // The inner picture is moved back by the offset of its piece, so its middle is always that of
    // the frame. The clip of the parent then lets through just the part that belongs there, and
    // neighbours join without a seam.
    game_.scene.Make(name + "_picture", Kind::Plain, name).Position(Point{} - place);
  }

  // The first picture can be taken home from the start, so what is missing in it can be made out.
  void Sketch() {
    // Depth -1 sets it apart from the pieces, which keep the default depth. Clear deletes the
    // object, so each refresh after a closing makes it again.
    game_.scene.Make(kSketch, Kind::Plain, View(1)).Position(kView).Depth(-1).Opacity(kFaint).FadesAsOne();
    ShowView(game_.app, game_.scene, kSketch, kPictures[0], kPicture);
  }

  void AddSmall(int chapter, int piece) {
    const std::string hollow = Piece(chapter, piece) + "_hollow";
    game_.scene.Make(hollow, Kind::Plain, View(chapter - 2))
        .Picture("levels/menu/rm_screensavers/spr_screensavers_hollow")
        .Position(kFirstSmall + Point{float(piece) * kSmallStep, 0})
        .Input(false);
    // The thing is a child of its box: it sits in the middle of it and disappears with it. The six
    // boxes run from x = -116 to 184.
    game_.scene.Make(Piece(chapter, piece), Kind::Plain, hollow)
        .Picture("things/screensaver_" + std::to_string(chapter))
        .Size({38, 38})
        .Input(false);
  }

  int CountFound(int chapter) const {
    int found = 0;
    for (int piece = 0; piece < kPieces; ++piece) found += IsFound(chapter, piece);
    return found;
  }

  void ShowState() {
    int all = 0;
    for (int chapter = 1; chapter <= kChapters; ++chapter) all += CountFound(chapter);
    game_.scene["txt_screensavers_count"]
        .TextParam(0, std::to_string(CountFound(shown_)))
        .TextParam(1, std::to_string(shown_));  // the picture's own chapter
    // The first picture is free at any time. The second needs all 24 finds of the four chapters,
    // so with its own six pieces complete and one frame piece missing it stays locked.
    const bool is_free = shown_ == 1 || all == kChapters * kPieces;
    game_.scene["obj_screensavers_button_setscreensaver"].Visible(is_free).Input(is_free);
    game_.scene["txt_screensavers_locked"].Visible(!is_free);
  }

  void Turn() {
    game_.Lock(true);
    game_.story.sound.PlayAudio("sfx", "audio/aud_rm_screensavers_click");
    game_.scene.Fade(View(shown_), 0, kFadeSeconds);
    // Swaps 1 and 2, which is why both arrows can call the same method. With a third picture they
    // would need a direction.
    shown_ = 3 - shown_;
    // shown_ has changed already, but the save button still shows the state of the other picture.
    // The lock keeps it from being pressed until ShowState has decided whether this one is free.
    game_.scene.Animate(View(shown_), Property::Opacity, {{0, linear, 0}, {kFadeSeconds, linear, 1}}, [this] {
      game_.Lock(false);
      ShowState();
    });
  }

  // A PC can show it whenever nobody is there.
  void Ask() {
    const bool is_pc = game_.app.config.Text("platform") == "pc";
    // The painter gets the whole view and nothing about the finds, so the file isn't cut down to
    // the pieces that are there.
    const auto paint = [this](const std::string& path) {
      return PaintView(game_.app, kPictures[shown_ - 1], path);
    };
    TakeHome(game_, is_pc ? "setscreen" : "setscreenmac", "Ossmere " + std::to_string(shown_) + ".png", paint,
             is_pc ? "screensaver" : "");
  }

  Game& game_;
  int shown_ = 1;
};

}  // namespace

void AddScreensavers(Game& game) {
  LoadFrontRoom(game, "rm_screensavers");
  // The handlers below share ownership and keep the object alive. The buttons made in its
  // constructor hold only a plain pointer to it, so at least one of these handlers has to stay as
  // long as they do.
  const auto pictures = std::make_shared<Screensavers>(game);
  AddGallery(game, {.name = "screensavers", .refresh = [pictures] { pictures->Refresh(); }});
  game.modules["rm_screensavers"].pre_close += [pictures] { pictures->Report(); };
  game.modules["rm_screensavers"].close += [pictures] { pictures->Clear(); };
}
