/*
 * Keeps textures for pictures, texts and stars at the scales they are shown at. A frame runs in
 * order: BeginFrame, the calls that ask for sprites, MakeMissing, then drawing, since a Found
 * points into an entry that may be empty until MakeMissing fills it. Find picks the entry, Want
 * queues its first raster and Show answers with what there is. Paintings come later: Order gives
 * them to the studio, Hang turns them into textures over several frames, and Show blends them in.
 */
#include "runtime/sprites.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <utility>

#include "runtime/log.h"

namespace {

constexpr int kScaleSteps = 256;
constexpr float kSameScale = 0.00001f;
constexpr int kRestingFrames = 4;       // so long a scale must last to be worth a texture of its own
constexpr int kSettledFrames = 8;       // and so long to be worth a painting: all drawings come first
constexpr long kForgetAfter = 3600;     // frames
// BeginFrame sweeps at this interval, and Forget clears shut_ in sweeps that fall on a multiple of
// kForgetAfter, so that one should stay a multiple of this: 3600 = 6 * 600.
constexpr long kForgetFilmAfter = 600;  // as long as one of its pictures, which are large and many
constexpr float kShadowMargin = 4;
constexpr int kPixelsAFrame = 600000;  // that go into textures
constexpr long kDryingFrames = 18;     // so long a painting takes to come through

// Scales that round to the same 256th share an entry: 1 and 1.001 both give 256. The least is 1,
// however small the scale.
int Quantised(float scale) { return std::max(1, int(std::lround(scale * kScaleSteps))); }

std::string PictureKey(const Object& object) {
  const Point size = object.size;
  return object.picture + ' ' + std::to_string(int(size.x * 4)) + ' ' + std::to_string(int(size.y * 4));
}

// All but the texture.
Sprite Describe(const Raster& raster, Point corner) {
  if (!raster) return {};
  return {nullptr,
          corner,
          {float(raster->w), float(raster->h)},
          FindParts(raster),
          FindOnlyColour(raster),
          FindOutlines(raster)};
}

}  // namespace

Sprites::Sprites(SDL_Renderer* target, const Pictures& pictures, const Fonts& fonts, const Strings& strings)
    : target_(target), pictures_(pictures), fonts_(fonts), strings_(strings) {}

Sprites::~Sprites() { Forget(true); }

Rect Sprites::PictureArea(const Object& object) { return LookOf(object).area; }

const Sprites::Look& Sprites::LookOf(const Object& object) {
  const auto [found, is_new] = looks_.try_emplace(PictureKey(object));
  if (is_new) {
    found->second = {pictures_.Bounds(object.picture, object.size), pictures_.IsPainted(object.picture)};
  }
  return found->second;
}

Sprites::Drawn Sprites::DrawPicture(const std::string& path, Point size, float density) const {
  Raster picture(pictures_.Rasterise(path, size, density));
  if (!picture) return {};
  const Rect bounds = pictures_.Bounds(path, size);
  return {std::move(picture), Point{bounds.x, bounds.y} * density};
}

Sprites::Painters Sprites::PaintPicture(const std::string& path, Point size) const {
  const auto place = [area = pictures_.Bounds(path, size)](const auto& make) {
    return [make, area](float density) {
      return Drawn{Raster(make(density)), Point{area.x, area.y} * density};
    };
  };
  const auto [recall, paint] = pictures_.Order(path, size);
  return {place(recall), place(paint)};
}

Sprites::Found Sprites::Picture(const Object& object, float scale, float usual) {
  // draw is kept until MakeMissing runs, so it copies what it needs of the object. The commission
  // is called before Find returns and may refer to it.
  const auto draw = [this, path = object.picture, size = object.size](float density) {
    return DrawPicture(path, size, density);
  };
  if (painting_ == Painting::Never || !LookOf(object).is_painted)
    return Find(PictureKey(object), scale, draw, usual);
  return Find(PictureKey(object), scale, draw, usual,
              [&] { return PaintPicture(object.picture, object.size); });
}

Sprites::Drawn Sprites::Turn(const Drawn& shut, Hinge hinge, float ajar) {
  if (!shut.raster) return {};
  const ::Leaf leaf = TurnOnEdge(ImageFrom(shut.raster.get()), hinge, ajar);
  return {Raster(ToSurface(leaf.image)), shut.corner + leaf.corner};
}

// While it moves, it is as it was found: painted, if it has been. Else it is painted where it comes to rest.
Sprites::Found Sprites::Leaf(const Object& object, float scale, float usual, Hinge hinge, float ajar) {
  constexpr float kSteps = 24;  // a radian
  // Rounding keeps a swing to few sprites: a quarter turn passes through about 38 steps, and 0.51
  // becomes 12 / 24 = 0.5.
  const float turned = std::round(ajar * kSteps) / kSteps;
  const std::string key =
      PictureKey(object) + " on " + std::to_string(int(hinge)) + ' ' + std::to_string(turned);
  const bool is_painted = painting_ != Painting::Never && LookOf(object).is_painted;
  const auto draw = [this, path = object.picture, size = object.size, shut_key = PictureKey(object), hinge,
                     turned, is_painted](float density) {
    // MakeMissing runs draw on several threads, and the angles of a leaf share one shut picture.
    // The lock is held until it is turned, so it isn't changed while it is read.
    const std::lock_guard guard(shut_lock_);
    Drawn& shut = shut_[shut_key + '@' + std::to_string(density)];
    if (!shut.raster && is_painted) {
      const Painters painters = PaintPicture(path, size);
      shut = painting_ == Painting::First ? painters.paint(density) : painters.recall(density);
    }
    if (!shut.raster) shut = DrawPicture(path, size, density);
    return Turn(shut, hinge, turned);
  };
  // A moving leaf brings no commission, so no painting is ordered for an angle that is soon gone.
  if (!is_painted || object.play.playing) return Find(key, scale, draw, usual);
  return Find(key, scale, draw, usual, [&] {
    const auto turn = [hinge, turned](const Maker& make) {
      return [make, hinge, turned](float density) { return Turn(make(density), hinge, turned); };
    };
    const auto [recall, paint] = PaintPicture(object.picture, object.size);
    return Painters{turn(recall), turn(paint)};
  });
}

Sprites::Found Sprites::Frame(const Object& object, float scale) {
  std::string key = PictureKey(object);
  for (const std::size_t i : {0u, 1u, 2u, 3u}) {
    key += ' ' + std::to_string(object.grid[i].x) + ' ' + std::to_string(object.grid[i * 4].y);
  }
  return Find(key, scale,
              [this, path = object.picture, size = object.size, grid = object.grid](float density) -> Drawn {
                const Drawn drawn = DrawPicture(path, size, density);
                if (!drawn.raster) return {};
                std::array<int, 4> columns, rows;
                for (std::size_t i = 0; i < 4; ++i) {
                  columns[i] = int(std::lround(grid[i].x * density));
                  rows[i] = int(std::lround(grid[i * 4].y * density));
                }
                return {StretchFrame(drawn.raster, columns, rows), {float(columns[0]), float(rows[0])}};
              });
}

Sprites::Found Sprites::Text(const TextLook& text, float scale, float usual) {
  // What changes the look of the letters must be in the key, or a text would get another one's
  // texture. That goes for new fields of TextLook too.
  std::string key = "text " + text.id + '\n' + text.words;
  for (const std::string& param : text.params) key += '\n' + param;
  key += '\n' + std::to_string(text.size) + (text.italic ? " i " : " ") + std::to_string(text.colour) + ' ' +
         std::to_string(text.wrap) + (text.centred ? " c" : "");
  const auto write = [this, text](float density) {
    Raster letters(fonts_.Rasterise(text, strings_, density));
    if (!letters) return Drawn{};
    const int margin = std::max(2, int(std::lround(kShadowMargin * density)));
    // Taken from the bare letters, then moved out by the margin: centred letters of 100 by 20 with
    // a margin of 4 start at (-54, -14).
    const Point corner{text.centred ? float(-letters->w) / 2 : 0, float(-letters->h) / 2};
    const Point wider{float(margin), float(margin)};
    return Drawn{ShadeLetters(std::move(letters), text.colour, margin), corner - wider};
  };
  return Find(key, scale, write, usual);
}

Sprites::Found Sprites::Star(float size, float scale) {
  return Find("star " + std::to_string(size), scale, [size](float density) {
    const int pixels = std::max(5, int(size * density));
    return Drawn{MakeStar(pixels), Point{float(-pixels) / 2, float(-pixels) / 2}};
  });
}

Sprites::Entry& Sprites::Ask(const std::string& key, float scale) {
  Entry& entry = entries_[key + '@' + std::to_string(Quantised(scale))];
  // Counts a frame once, however often the entry is asked for. frames grows while the entry is
  // wanted frame after frame at exactly the same scale; a pause or a change starts it at 1 again.
  if (entry.last_frame != frame_) {
    const bool rests = entry.last_frame == frame_ - 1 && entry.scale == scale;
    entry.frames = rests ? entry.frames + 1 : 1;
    entry.last_frame = frame_;
  }
  if (!entry.is_made && !entry.is_ordered) entry.scale = scale;
  entry.is_brief = is_brief_;
  return entry;
}

Sprites::Found Sprites::Find(const std::string& key, float scale, const Maker& draw, float usual,
                             const Commission& commission) {
  Entry& exact = Ask(key, scale);
  if (exact.is_made || std::abs(scale - usual) < kSameScale) return Want(exact, draw, commission);
  // Asking for the usual scale as well keeps its entry from being forgotten. exact is still in use
  // afterwards, so entries_ must not move its elements when one is added.
  Entry& plain = Ask(key, usual);
  if (exact.is_painted) return Show(exact);
  // While the scale changes, the usual texture stands in: frames 1 to 3 at a new scale show it,
  // and the fourth makes one that fits.
  if (exact.frames < kRestingFrames) return Want(plain, draw, commission);
  if (!plain.is_painted) return Want(exact, draw, commission);
  // A painting stays until there is a better one; nobody wants to see the drawing in between.
  if (!exact.is_ordered) Order(exact, commission().paint);
  return Show(plain);
}

Sprites::Found Sprites::Want(Entry& entry, const Maker& draw, const Commission& commission) {
  // An entry is queued once, even if its raster then fails. Show hands out its sprite while that
  // is still empty, and MakeMissing fills it in place.
  if (!std::exchange(entry.is_made, true)) {
    missing_.push_back({.entry = &entry,
                        .density = density_ * entry.scale,
                        .draw = draw,
                        .painters = commission ? commission() : Painters{}});
  } else if (commission && !entry.is_painted && !entry.is_ordered && entry.frames >= kSettledFrames) {
    Order(entry, commission().paint);
  }
  return Show(entry);
}

Sprites::Found Sprites::Show(Entry& entry) {
  if (entry.dry_since == 0) return {&entry.first, entry.scale};
  // 9 frames after dry_since, share is 0.5; from 18 on the painting stands alone and the drawing's
  // texture goes. With no drawing beneath, the painting is shown at once.
  const float share = float(frame_ - entry.dry_since) / kDryingFrames;
  if (share < 1 && entry.first.texture) return {&entry.first, entry.scale, &entry.painting, share};
  if (entry.first.texture) SDL_DestroyTexture(std::exchange(entry.first.texture, nullptr));
  return {&entry.painting, entry.scale};
}

void Sprites::BeginFrame(float density, Painting painting) {
  if (density != density_ || painting != painting_) Forget(true);
  density_ = density;
  painting_ = painting;
  if (++frame_ % kForgetFilmAfter == 0) Forget(false);
  Hang();
}

void Sprites::MakeMissing() {
  std::atomic<std::size_t> next = 0;
  WorkTogether(missing_.size(), [&] {
    for (std::size_t i = next++; i < missing_.size(); i = next++) {
      Attempt([this, &missing = missing_[i]] { Make(missing); });
    }
  });
  // Textures are made here and not by the workers, as SDL wants a renderer used from its own
  // thread. The list must be emptied before the next BeginFrame, since Forget may erase the
  // entries it points to.
  for (auto& [entry, density, draw, painters, raster, sprite] : missing_) {
    if (!raster) continue;
    sprite.texture = SDL_CreateTextureFromSurface(target_, raster.get());
    SDL_SetTextureScaleMode(sprite.texture, SDL_ScaleModeLinear);
    entry->first = std::move(sprite);
  }
  missing_.clear();
}

void Sprites::Make(Missing& missing) const {
  const auto& [recall, paint] = missing.painters;
  Drawn drawn;
  // With Painting::First the frame waits for the painting; otherwise just a recalled one is taken.
  // If none comes it is drawn, and is_painted stays false, so Want can order one later.
  if (paint) drawn = painting_ == Painting::First ? paint(missing.density) : recall(missing.density);
  missing.entry->is_painted = drawn.raster != nullptr;
  if (!drawn.raster) drawn = missing.draw(missing.density);
  missing.sprite = Describe(drawn.raster, drawn.corner);
  missing.raster = std::move(drawn.raster);
}

void Sprites::Order(Entry& entry, const Maker& paint) {
  entry.is_ordered = true;
  // The job's first half fills the upload, the second moves it to uploads_. A painting that fails
  // isn't queued, and is_ordered keeps it from being asked for again.
  const auto upload = std::make_shared<Upload>(Upload{&entry, nullptr, {}});
  studio_.Take({[upload, paint, density = density_ * entry.scale] {
                  Drawn drawn = paint(density);
                  upload->sprite = Describe(drawn.raster, drawn.corner);
                  upload->raster = std::move(drawn.raster);
                },
                [this, upload] {
                  if (upload->raster) uploads_.push_back(std::move(*upload));
                }});
}

// Paintings become textures, not too many pixels at a time. Once nothing more is to come, all are shown.
void Sprites::Hang() {
  studio_.Deliver();
  for (int left = kPixelsAFrame; left > 0 && !uploads_.empty();) {
    Upload& upload = uploads_.front();
    SDL_Surface* const raster = upload.raster.get();
    SDL_Texture*& texture = upload.sprite.texture;
    if (!texture) {
      texture = SDL_CreateTexture(target_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, raster->w,
                                  raster->h);
    }
    if (!texture) {  // no room: the drawing stays
      uploads_.pop_front();
      continue;
    }
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    // At least one row, so a very wide raster gets on too. Of 1000 by 1000, the first frame takes
    // 600 + 1 rows and the next the other 399; the unfinished texture waits in the upload.
    const SDL_Rect rows{0, upload.rows, raster->w, std::min(raster->h - upload.rows, left / raster->w + 1)};
    SDL_UpdateTexture(texture, &rows, static_cast<Uint8*>(raster->pixels) + rows.y * raster->pitch,
                      raster->pitch);
    upload.rows += rows.h;
    left -= rows.h * rows.w;
    if (upload.rows < raster->h) break;
    upload.entry->painting = std::move(upload.sprite);
    drying_.push_back(upload.entry);
    uploads_.pop_front();
  }
  if (drying_.empty() || !uploads_.empty() || !studio_.IsIdle()) return;
  for (Entry* const entry : drying_) entry->dry_since = frame_, entry->is_painted = true;
  drying_.clear();
}

void Sprites::Forget(bool all) {
  if (all || frame_ % kForgetAfter == 0) shut_.clear();
  if (all) {
    // First the work, then what it points to: jobs, uploads_ and drying_ hold pointers to entries
    // that are erased below.
    studio_.Cancel();
    for (const Upload& upload : uploads_) SDL_DestroyTexture(upload.sprite.texture);
    uploads_.clear();
    drying_.clear();
  }
  std::erase_if(entries_, [&](const auto& item) {
    const Entry& entry = item.second;
    const bool is_awaited = entry.is_ordered && !entry.is_painted;
    const long kept_for = entry.is_brief ? kForgetFilmAfter : kForgetAfter;
    // An awaited entry stays, as a job or a queue may still point to it. Others go at the first
    // sweep after their time: a brief one last asked for in frame 1000 outlasts the sweep at 1200
    // and goes at 1800.
    if (!all && (is_awaited || entry.last_frame > frame_ - kept_for)) return false;
    for (const Sprite* const sprite : {&entry.first, &entry.painting}) {
      if (sprite->texture) SDL_DestroyTexture(sprite->texture);
    }
    return true;
  });
}
