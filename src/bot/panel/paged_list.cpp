/*
 * Lays out records as plates in columns of 35, five at the default width, and moves through them
 * column by column. The ground and the two arrows are made once and stay, while the plates of the
 * records are thrown away and made anew by Draw, with which Show and MoveList end. column_ alone
 * decides where the part on show begins. The parent object must exist before the constructor runs,
 * and the handlers keep this, so a list has to stay where it was built.
 */
#include "bot/panel/paged_list.h"

#include <algorithm>
#include <utility>

#include "interface/cursors.h"

namespace {

constexpr float kGap = 1, kArrow = 40;

}  // namespace

PagedList::PagedList(Scene& scene, std::string type, float column_width)
    : scene_(scene),
      type_(std::move(type)),
      column_width_(column_width),
      columns_(std::size_t(kWidth / column_width)) {
  const std::string list = "cheater_" + type_ + "_list";
  AddPlate(scene_, list, {.name = type_ + "_ground", .colour = Plate::kGround});
  const struct {
    std::string side, sign;
    int way;
    Cursor cursor;
  } arrows[] = {{"left", "←", -1, CURSOR_LEFT}, {"right", "→", 1, CURSOR_RIGHT}};
  float x = kWidth + 8;
  for (const auto& arrow : arrows) {
    const std::string name = type_ + "_arrow_" + arrow.side;
    AddPlate(scene_, list,
             {.name = name,
              .area = {x, 0, kArrow, Plate::kLine},
              .words = arrow.sign,
              .press = [this, way = arrow.way] { MoveList(way); }});
    scene_["spr_cheater_" + name].AddHover([this, cursor = arrow.cursor] { scene_.SetCursor(cursor); }, {});
    x += kArrow + kGap;
  }
}

void PagedList::Show(std::vector<Record> records) {
  records_ = std::move(records);
  column_ = 0;
  Draw();
}

void PagedList::MoveList(int columns) {
  // No bounds are checked here: Draw hides an arrow that has nowhere to go and takes its input
  // away, and that keeps column_ in range.
  column_ = std::size_t(int(column_) + columns);
  Draw();
}

std::size_t PagedList::End() const { return std::min(records_.size(), First() + columns_ * kLines); }

void PagedList::Draw() {
  if (scene_.HasObject(Names())) scene_[Names()].Delete();
  scene_.Make(Names(), Kind::Plain, "cheater_" + type_ + "_list");
  for (std::size_t i = First(); i < End(); ++i) {
    const Record& record = records_[i];
    const float column = float((i - First()) / kLines), line = float(i % kLines);
    AddPlate(
        scene_, Names(),
        {.name = Part(i),
         .area = {column * column_width_, line * Plate::kLine, column_width_ - kGap, Plate::kLine - kGap},
         .words = record.text,
         .colour = record.colour,
         .press = record.press,
         .centred = false});
    if (record.enter) scene_["spr_cheater_" + Part(i)].AddHover(record.enter, record.leave);
  }

  // Rounded up: 36 records take (36 + 34) / 35 = 2 columns. An empty list takes none, and its
  // ground is hidden below.
  const std::size_t shown = End() - First(), columns = (shown + kLines - 1) / kLines;
  FitPlate(scene_, type_ + "_ground",
           {-4, -4, float(columns) * column_width_ + 7, float(std::min(shown, kLines)) * Plate::kLine + 7});
  scene_["spr_cheater_" + type_ + "_ground"].Visible(shown > 0);
  const bool is_left = column_ > 0, is_right = End() < records_.size();
  for (const auto& [side, on] : {std::pair{"left", is_left}, {"right", is_right}}) {
    for (const char* kind : {"spr", "txt"}) {
      const std::string arrow = std::string(kind) + "_cheater_" + type_ + "_arrow_" + side;
      scene_[arrow].Visible(on);
    }
    scene_["spr_cheater_" + type_ + "_arrow_" + side].Input(on);
  }
}

// A range that begins further left colours the arrow there, too.
void PagedList::Shade(std::size_t record, bool only_this, bool on) {
  constexpr float kShade = 0.55f;
  // The record must be on show, as the others have no plate. Switching off multiplies by 1 and so
  // brings back the record's own colour.
  for (std::size_t i = only_this ? record : First(); i <= record; ++i) {
    const Tint colour = records_[i].colour;
    const float light = on ? kShade : 1;
    ColourPlate(scene_, Part(i), colour * Tint{light, light, light});
  }
  if (!only_this) ColourPlate(scene_, type_ + "_arrow_left", on ? Plate::kLit : Plate::kFace);
}
