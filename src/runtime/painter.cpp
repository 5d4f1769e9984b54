/*
 * Puts a frame's commands on an SDL render target, and finds out beforehand which of them need no
 * drawing. HidesAll and DropCovered only compare areas in pixels and leave the renderer alone.
 * Draw sets clip, tint and opacity, then hands the command to one of the private methods, which
 * choose the blend mode themselves. SDL keeps these settings with the renderer and the texture, so
 * what one command sets stays until another sets it again. Resize makes the layer that DrawFaded
 * needs; without it, large half-clear parts are blended directly.
 */
#include "runtime/painter.h"

#include <algorithm>
#include <cmath>

namespace {

// Compared with width times height: a part of 100 by 100 is still blended directly, one of 101 by
// 100 is drawn aside.
constexpr int kWorthFading = 10000;  // pixels

SDL_Rect ToPixels(const Rect& area) {
  // The edges are rounded, not the width, so that neighbours meet without a gap. From x 0.4 and
  // width 10.2 come the edges 0 and 11, and what begins at 10.6 begins at 11 too.
  const int left = int(std::lround(area.x)), top = int(std::lround(area.y));
  return {left, top, int(std::lround(area.x + area.w)) - left, int(std::lround(area.y + area.h)) - top};
}

// Where a sprite lies that is not turned, in pixels.
Rect AreaOf(const Command& command) {
  const auto& [sprite, place, stretch, turn, colour, light, clip, layer] = command;
  // The corner is the sprite's upper left one as seen from the place, so it is stretched along
  // with the size.
  return {place.x + sprite->corner.x * stretch.x, place.y + sprite->corner.y * stretch.y,
          sprite->size.x * stretch.x, sprite->size.y * stretch.y};
}

SDL_BlendMode BlendOf(const Command& command) {
  return command.light ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
}

}  // namespace

bool HidesAll(const Command& command, const Rect& screen) {
  const std::vector<Part>& parts = command.sprite->parts;
  const auto contains = [&screen](const Rect& area) {
    return area.x <= screen.x && area.y <= screen.y && area.x + area.w >= screen.x + screen.w &&
           area.y + area.h >= screen.y + screen.h;
  };
  // Each condition rules out a way for something below to shine through. A mirrored sprite fails
  // as well: its stretched width or height is negative, so its far edge can't reach that of the
  // screen.
  return command.colour[3] == 255 && command.layer == 255 && !command.light && command.turn == 0 &&
         parts.size() == 1 && parts[0].solid && contains(command.clip) && contains(AreaOf(command));
}

void DropCovered(std::vector<Command>& commands, const std::vector<Command>& last) {
  constexpr float kLeast = 60;     // pixels; what is smaller hides little
  constexpr float kShadow = 0.2f;  // of a thing's size: so far its own reaches
  const auto area = [](const Command& command, const Rect& part) {
    const Point corner = command.sprite->corner + Point{part.x, part.y};
    return Rect{command.place.x + corner.x * command.stretch.x,
                command.place.y + corner.y * command.stretch.y, part.w * command.stretch.x,
                part.h * command.stretch.y};
  };
  const auto holds = [](const Rect& outer, const Rect& inner, float margin) {
    // A negative margin asks for room to spare: with -1 the inner area must keep a pixel away from
    // each edge.
    return inner.x >= outer.x - margin && inner.y >= outer.y - margin &&
           inner.x + inner.w <= outer.x + outer.w + margin && inner.y + inner.h <= outer.y + outer.h + margin;
  };
  const auto stands = [&last](const Command& command) {
    // Commands are compared whole, so a change of place, colour or clip is enough to count as
    // moved. Without a last picture everything stands.
    return last.empty() || std::find(last.begin(), last.end(), command) != last.end();
  };
  std::vector<Rect> covers;
  const auto is_hidden = [&](const Command& command) {
    const auto& [all, body, cover] = command.sprite->outlines;
    // Lights, turned and mirrored sprites are neither dropped nor used as covers, since the
    // upright areas below don't describe them.
    if (command.light || command.turn != 0 || command.stretch.x < 0 || command.stretch.y < 0) return false;
    if (body.w > 0) {
      const Rect seen = Overlap(area(command, all), command.clip), solid = area(command, body);
      // The body must lie inside the cover, while the rest may stick out a little. A body of 100
      // by 50 allows 20 pixels on each side.
      const float shadow = kShadow * std::max(solid.w, solid.h);
      for (const Rect& above : covers) {
        if (holds(above, solid, -1) && holds(above, seen, shadow)) return true;
      }
    }
    // Only what is fully opaque can cover, and only with the part that its clip leaves. A hidden
    // command never gets here, as the cover above it already does its work.
    if (command.colour[3] == 255 && command.layer == 255) {
      const Rect solid = Overlap(area(command, cover), command.clip);
      if (solid.w >= kLeast && solid.h >= kLeast && stands(command)) covers.push_back(solid);
    }
    return false;
  };
  std::vector<Command> seen;
  // From the top down, so that whatever lies above a command has been entered in the covers before
  // the command is tested.
  for (auto command = commands.rbegin(); command != commands.rend(); ++command) {
    if (!is_hidden(*command)) seen.push_back(*command);
  }
  std::reverse(seen.begin(), seen.end());
  commands.swap(seen);
}

Painter::Painter(SDL_Renderer* target) : target_(target) {
  SDL_RendererInfo info;
  // When SDL can't tell, the renderer is treated as one without a card.
  has_card_ = SDL_GetRendererInfo(target, &info) == 0 && info.flags & SDL_RENDERER_ACCELERATED;
}

void Painter::Resize(int width, int height) {
  screen_ = {0, 0, width, height};
  aside_ = MakeLayer();
  // The layer's format has no alpha, so in this mode the opacity set in DrawFaded alone decides
  // how much of it shows.
  if (aside_) SDL_SetTextureBlendMode(aside_.get(), SDL_BLENDMODE_BLEND);
}

Texture Painter::MakeLayer() const {
  return Texture(
      SDL_CreateTexture(target_, SDL_PIXELFORMAT_RGB888, SDL_TEXTUREACCESS_TARGET, screen_.w, screen_.h));
}

void Painter::Clear() {
  SDL_RenderSetClipRect(target_, nullptr);
  SDL_SetRenderDrawColor(target_, 0, 0, 0, 255);
  SDL_RenderClear(target_);
}

void Painter::Draw(const Command& command) {
  const Sprite& sprite = *command.sprite;
  const SDL_Rect clip = ToPixels(command.clip);
  if (!sprite.texture || clip.w <= 0 || clip.h <= 0) return;
  SDL_RenderSetClipRect(target_, &clip);
  const auto& [r, g, b, opacity] = command.colour;
  SDL_SetTextureColorMod(sprite.texture, r, g, b);
  SDL_SetTextureAlphaMod(sprite.texture, opacity);

  // The order matters: the other ways assume an upright sprite. Fill can't add light, and
  // stretched sprites without a card go by parts, in whole pixels.
  if (command.turn != 0 || command.stretch.x < 0 || command.stretch.y < 0) {
    DrawTurned(command);
  } else if (sprite.only_colour && !command.light) {
    Fill(command);
  } else if (has_card_ && command.stretch != Point{1, 1}) {
    DrawWhole(command);
  } else {
    DrawParts(command);
  }
}

// Between two pixels, so that slow movements are smooth.
void Painter::DrawWhole(const Command& command) {
  const Rect area = AreaOf(command);
  const SDL_FRect to{area.x, area.y, area.w, area.h};
  SDL_SetTextureBlendMode(command.sprite->texture, BlendOf(command));
  SDL_RenderCopyF(target_, command.sprite->texture, nullptr, &to);
}

// What is solid need not be blended, and what is empty is passed over.
void Painter::DrawParts(const Command& command) {
  const Sprite& sprite = *command.sprite;
  const Rect area = AreaOf(command);
  const Point stretch = command.stretch;
  const Uint8 opacity = command.colour[3];
  for (const Part& part : sprite.parts) {
    const SDL_Rect to =
        ToPixels({area.x + float(part.area.x) * stretch.x, area.y + float(part.area.y) * stretch.y,
                  float(part.area.w) * stretch.x, float(part.area.h) * stretch.y});
    const bool is_solid = part.solid && !command.light;
    if (is_solid && opacity < 255 && !has_card_ && aside_ && to.w * to.h > kWorthFading) {
      DrawFaded(command, part, to);
      continue;
    }
    // Set for each part, because solid and half-clear parts of one texture take turns.
    SDL_SetTextureBlendMode(sprite.texture,
                            is_solid && opacity == 255 ? SDL_BLENDMODE_NONE : BlendOf(command));
    SDL_RenderCopy(target_, sprite.texture, &part.area, &to);
  }
}

// The part is drawn aside, and its finished pixels are blended with what is there.
void Painter::DrawFaded(const Command& command, const Part& part, const SDL_Rect& to) {
  const SDL_Rect clip = ToPixels(command.clip);
  SDL_Rect shown;
  // Left before the target is changed, so there is nothing to put back.
  if (!SDL_IntersectRect(&to, &screen_, &shown)) return;
  SDL_Texture* const texture = command.sprite->texture;
  SDL_Texture* const onto = SDL_GetRenderTarget(target_);

  SDL_SetRenderTarget(target_, aside_.get());
  // Opacity must wait for the second copy, or it would count twice. The tint from Draw still
  // applies here.
  SDL_SetTextureAlphaMod(texture, 255);
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_NONE);
  SDL_RenderCopy(target_, texture, &part.area, &to);
  // The parts that follow in DrawParts rely on the opacity that Draw has set.
  SDL_SetTextureAlphaMod(texture, command.colour[3]);

  SDL_SetRenderTarget(target_, onto);
  // The clip may not survive the change of target, so it is set again.
  SDL_RenderSetClipRect(target_, &clip);
  SDL_SetTextureAlphaMod(aside_.get(), command.colour[3]);
  // The layer is never cleared. That does no harm, as only the area just written is read.
  SDL_RenderCopy(target_, aside_.get(), &shown, &shown);
}

void Painter::DrawTurned(const Command& command) {
  const Sprite& sprite = *command.sprite;
  const Point stretch = command.stretch;
  const Point middle = sprite.corner + sprite.size * 0.5f;
  // SDL turns about the middle of the target area, but a command turns about its place, so the
  // middle is carried round first. The sign of the stretch stays in: with corner 0, width 40 and
  // stretch -1, the middle goes from 20 to -20, and the mirrored sprite covers -40 to 0.
  const Point centre = command.place + Turned({middle.x * stretch.x, middle.y * stretch.y}, command.turn);
  const float w = sprite.size.x * std::abs(stretch.x), h = sprite.size.y * std::abs(stretch.y);
  const SDL_FRect to{centre.x - w / 2, centre.y - h / 2, w, h};
  const int flip = (stretch.x < 0 ? SDL_FLIP_HORIZONTAL : 0) | (stretch.y < 0 ? SDL_FLIP_VERTICAL : 0);
  SDL_SetTextureBlendMode(sprite.texture, BlendOf(command));
  SDL_RenderCopyExF(target_, sprite.texture, nullptr, &to, command.turn * 180 / M_PI, nullptr,
                    SDL_RendererFlip(flip));
}

// Blending one colour over the whole screen is far quicker than a picture of it.
void Painter::Fill(const Command& command) {
  const SDL_Color own = *command.sprite->only_colour;
  const std::array<Uint8, 4>& by = command.colour;
  // SDL applies a texture's tint by itself, but not to a filled area. 255 leaves a value as it is;
  // 128 by 128 gives 64.
  const auto mix = [](Uint8 a, Uint8 b) { return Uint8(a * b / 255); };
  const SDL_Rect area = ToPixels(AreaOf(command));
  const Uint8 opacity = mix(own.a, by[3]);
  SDL_SetRenderDrawBlendMode(target_, opacity == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  SDL_SetRenderDrawColor(target_, mix(own.r, by[0]), mix(own.g, by[1]), mix(own.b, by[2]), opacity);
  SDL_RenderFillRect(target_, &area);
}
