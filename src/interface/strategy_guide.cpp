/*
 * Builds the pages of a guide from a document and lets the player leaf through them. Show reads
 * the text when there is none yet, takes up the saved page once and reveals the widget. Step and
 * the chapter lines lead to Turn, which makes the new pair of sheets, hands it to the book and
 * deletes the old pair in the book's callback. The state they share is page_: -1 is the contents,
 * 0 means that nothing is laid yet, and pages of text count from 1. Init has to run before Show.
 */
#include "interface/strategy_guide.h"

#include <algorithm>
#include <filesystem>

#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr const char* kGuideContent = "int_strategy_guide_impl";
constexpr const char* kBook = "obj_int_strategy_guide_book";
constexpr const char* kSaved = "strategy_guide_page";
constexpr float kGuideDepth = 32;
constexpr int kContents = -1;

constexpr unsigned kGuideInk = 0x3A2114, kRed = 0x8A2C28;
constexpr float kPageWidth = 392, kTitleY = -262;
constexpr float kTextTop = -222, kTextHeight = 456, kLineGap = 9, kIndent = 20;
constexpr float kPicturesTop = -228, kPicturesHeight = 468, kCaptionRoom = 42;
constexpr float kPictureShape = 16.0f / 9;

}  // namespace

StrategyGuide::StrategyGuide(Game& game) : game_(game), scene_(game.scene) {}

void StrategyGuide::Init() {
  game_.interface.LoadWidget("strategy_guide");
  book_.Init(game_, kBook);
  reveal_.Init(scene_, kGuideContent, {.seconds = 0.4, .in = linear, .out = linear});
  scene_["spr_int_strategy_guide_shade"].OnPress([] {});
  const auto button = [](const char* name) { return "btn_int_strategy_guide_button_" + std::string(name); };
  book_.AddButton(button("close"), "close", [this] { Hide(); });
  book_.AddButton(button("next"), "next", [this] { Step(1); });
  book_.AddButton(button("prev"), "prev", [this] { Step(-1); });
  book_.AddButton(button("toc"), "ribbon", [this] { Turn(kContents, false); });
  // It belongs to the collector's edition. Where every step costs something, nobody is told the way.
  if (game_.app.config.Is("collectors") && !game_.app.config.Is("freetoplay")) {
    asked_ = game_.messages.Subscribe("Event_ButtonGuide_Click", [this](const auto&) { Show(); });
  }
}

// The document is chosen by the language.
void StrategyGuide::Read() {
  const std::string base = game_.app.assets + "/interface/strategy_guide/guide";
  // The first file that exists wins: the language in use, then English, then the bare name. When
  // there is none, text_ stays empty and the next Show tries again.
  for (const std::string& end :
       {"_" + game_.port.ios_lang() + ".xml", std::string("_en.xml"), std::string(".xml")}) {
    if (!std::filesystem::exists(base + end)) continue;
    text_ = ReadGuide(base + end);
    return;
  }
}

void StrategyGuide::Show() {
  if (IsOpen()) return;
  game_.port.Report("OpenStrategyGuide");
  game_.interface.blackbartext.HideAtOnce();
  scene_.EmptyHand();
  if (text_.pages.empty()) Read();
  // This is for the first opening; later the book still lies as it was left. A saved page may lie
  // beyond the end of the guide: 40 of 30 becomes 30. The clamp lets 0 through, which is no page,
  // so that becomes the contents.
  if (page_ == 0) {
    page_ = std::clamp(game_.record.kx_global.value(kSaved, kContents), kContents, Last());
    if (page_ == 0) page_ = kContents;
    book_.Lay(Make(page_));
    Count();
  }
  scene_[kWidget].Attach(Interface::originhub).Depth(kGuideDepth).Active(true).Visible(true).Input(true);
  game_.story.sound.PlayAudio("sfx", "audio/aud_click_menu_opennotebook");
  reveal_.Show();
  game_.interface.LetTimeGoOn();
}

void StrategyGuide::Hide() {
  game_.story.sound.PlayAudio("sfx", "audio/aud_paper");
  reveal_.Hide([this] {
    scene_[kWidget].Detach();
    game_.interface.LetTimeGoOn();
  });
}

// From the last page one comes to the contents, and from there to the first.
void StrategyGuide::Step(int by) {
  // Going back mirrors going on: from page 1 the sum is 0, which leads to the contents, and from
  // there Last() comes next. With 30 pages, 31 leads to the contents as well. In an empty guide
  // the contents lead to themselves, and Turn returns at once.
  int next = page_ + by;
  if (page_ == kContents) next = by > 0 ? 1 : Last();
  Turn(next < 1 || next > Last() ? kContents : next, by > 0);
}

void StrategyGuide::Turn(int page, bool on) {
  if (page == page_ || book_.IsTurning()) return;
  game_.story.sound.PlayAudio("sfx", "audio/aud_list_diary");
  // An empty side makes no object and gives only the common beginning of both names. It must be
  // taken before page_ changes, and the callback gets a copy, as it may run after Turn has
  // returned.
  const std::string old = MakeSheet(page_, "");
  page_ = page;
  Count();
  book_.Turn(Make(page), on, [this, old] {
    for (const char* side : {"left", "right"}) scene_[old + side].Delete();
  });
}

// The contents count as the first page.
void StrategyGuide::Count() {
  game_.record.kx_global[kSaved] = page_;
  scene_["txt_int_strategy_guide_count"].TextParam(0, std::to_string(std::max(page_, 0) + 1));
  scene_["txt_int_strategy_guide_count"].TextParam(1, std::to_string(Last() + 1));
}

// --- What stands on the pages

std::string StrategyGuide::MakeSheet(int page, const std::string& side) {
  const std::string name =
      "obj_int_strategy_guide_" + (page == kContents ? "toc" : "page_" + std::to_string(page)) + "_" + side;
  if (!side.empty()) scene_.MakeStored(name, Kind::Plain);
  return name;
}

Book::Pages StrategyGuide::Make(int page) {
  const std::string left = MakeSheet(page, "left"), right = MakeSheet(page, "right");
  if (page == kContents) {
    MakeContents(left, right);
  } else {
    const GuideText::Page& text = text_.pages[std::size_t(page - 1)];
    Write("txt_" + left, left, text.title, 25).Y(kTitleY).Get()->text.colour = kRed;
    MakePictures(left, text_.Places(page));
    MakeLines(right, text.lines);
  }
  return {left, right};
}

Ref StrategyGuide::Write(const std::string& name, const std::string& parent, const std::string& words,
                         float letters) {
  Ref text = scene_.Make(name, Kind::Text, parent).Words(words).Input(false);
  text.Get()->text.size = letters;
  text.Get()->text.colour = kGuideInk;
  return text;
}

// One line for each chapter, and the page on which it begins.
void StrategyGuide::MakeContents(const std::string& left, const std::string& right) {
  constexpr float kFirst = -216, kStep = 47, kLetters = 23;
  const std::string picture = "spr_" + left;
  Write("txt_" + left, left, text_.title, 40).Y(-196).Get()->text.colour = kRed;
  scene_.Make(picture, Kind::Plain, left).Y(30).Input(false);
  ShowView(game_.app, scene_, picture, {"menu/rm_menu", {"spr_menu_town"}},
           {kPageWidth, kPageWidth / kPictureShape});
  for (std::size_t i = 0; i < text_.contents.size(); ++i) {
    const GuideText::Entry& entry = text_.contents[i];
    const std::string line = "obj_int_strategy_guide_toc_chapter_" + std::to_string(i + 1);
    scene_.Make(line, Kind::Plain, right)
        .Y(kFirst + float(i) * kStep)
        .Hit(Rect{-kPageWidth / 2, -kStep / 2, kPageWidth, kStep})
        .OnPress([this, page = entry.page] { Turn(page, true); });
    scene_.Make(line + "_focus", Kind::Plain, line)
        .Picture("interface/spr_book_line")
        .Opacity(0)
        .Input(false);
    game_.interface.BindGlow(line, line + "_focus");
    Write("txt_" + line, line, entry.title, kLetters).X(-kPageWidth / 2 + 8).Get()->text.centred = false;
    // The printed number is one higher than the page turned to, in step with Count: a chapter that
    // begins on page 1 is listed as 2.
    Write("txt_" + line + "_page", line, std::to_string(entry.page + 1), kLetters).X(kPageWidth / 2 - 20);
  }
}

// In one column, or in two when there are more than three. A press brings one near.
void StrategyGuide::MakePictures(const std::string& sheet, const std::vector<SceneView>& places) {
  // Five places give two columns and (5 + 1) / 2 = 3 rows, so a cell is 468 / 3 = 156 high and
  // leaves 114 for the picture beside its caption room.
  const std::size_t columns = places.size() > 3 ? 2 : 1, rows = (places.size() + columns - 1) / columns;
  // Height is shared out for at least two rows, so a lone picture gets a cell of 234 and not the
  // whole page. An empty list has no rows, and this keeps it from dividing by zero.
  const float cell = kPicturesHeight / float(std::max(rows, std::size_t(2)));
  const float width = kPageWidth / float(columns) - 10, height = cell - kCaptionRoom;
  for (std::size_t i = 0; i < places.size(); ++i) {
    const std::string holder = sheet + "_image_" + std::to_string(i + 1), picture = "spr_" + holder;
    // The odd one out at the end goes to the middle: with five places that is index 4. The others
    // stand a quarter of the page, 98, to either side.
    const bool is_alone = columns == 1 || (i + 1 == places.size() && i % 2 == 0);
    const float x = is_alone ? 0 : (i % 2 == 0 ? -0.25f : 0.25f) * kPageWidth;
    const float top = kPicturesTop + (kPicturesHeight - cell * float(rows)) / 2;
    scene_.Make(holder, Kind::Plain, sheet)
        .Position({x, top + cell * (float(i / columns) + 0.5f) - kCaptionRoom / 2});
    scene_.Make(holder + "_focus", Kind::Plain, holder).Picture("interface/spr_book_photo_focus").Opacity(0);
    scene_.Make(holder + "_mount", Kind::Plain, holder).Picture("interface/spr_book_photo");
    scene_.Make(picture, Kind::Plain, holder);
    // Rooms are as broad as a screen; close-ups have shapes of their own.
    const float broad = std::min(width, height * kPictureShape);
    const Point room = places[i].zone.empty() ? Point{broad, broad / kPictureShape} : Point{width, height};
    const Point size = ShowView(game_.app, scene_, picture, places[i], room).value_or(Point{});
    const Point mount = size + Point{10, 10};
    for (const char* part : {"_focus", "_mount"}) {
      scene_[holder + part].Scale({mount.x / 100, mount.y / 100}).Input(false);
    }
    scene_[holder]
        .Hit(Rect{-mount.x / 2, -mount.y / 2, mount.x, mount.y})
        .OnPress([this, holder, view = places[i]] { ShowLarge(game_, holder, view); });
    game_.interface.BindGlow(holder, holder + "_focus");
    // The caption is found by the zone, or else by what follows the slash in the scene: rm_menu
    // for menu/rm_menu. Without a slash find gives npos, and npos + 1 wraps to 0, so the whole
    // name is kept.
    const std::string place =
        places[i].zone.empty() ? places[i].scene.substr(places[i].scene.find('/') + 1) : places[i].zone;
    Ref caption = Write("txt_" + holder, holder, "", 17).TextId("pop_" + GetObjectName(place));
    caption.Y(size.y / 2 + 17).Get()->text.italic = true;
  }
}

// The letters are as large as the page allows.
void StrategyGuide::MakeLines(const std::string& sheet, const std::vector<std::string>& lines) {
  float height = 0;
  // Each pass sets all the lines again under the same names, one size smaller, from 24 down until
  // they fit into 456. Size 17 is the last and stays, even when the text is still too long.
  for (float letters = 24; letters >= 17; --letters) {
    height = 0;
    for (std::size_t i = 0; i < lines.size(); ++i) {
      Ref line = Write("txt_" + sheet + "_" + std::to_string(i + 1), sheet, lines[i], letters);
      line.Get()->text.centred = false;
      line.Get()->text.wrap = kPageWidth - kIndent;
      const float drawn = scene_.DrawnSize(*line).y;
      line.Position({-kPageWidth / 2 + kIndent, kTextTop + height + drawn / 2});
      scene_.Make("spr_" + sheet + "_" + std::to_string(i + 1), Kind::Plain, sheet)
          .Picture("interface/spr_book_bullet")
          .Position({-kPageWidth / 2 + 4, kTextTop + height + letters * 0.68f})
          .Input(false);
      height += drawn + kLineGap;
    }
    if (height <= kTextHeight) return;
  }
}
