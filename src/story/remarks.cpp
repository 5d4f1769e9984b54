/*
 * Chooses the text to show and, where it has variants, keeps a number in the player's record to
 * guide the next choice. ShowBbt and WrongApply each have a table there, keyed by the id without
 * its number, and leave it alone when the mode has no text help. ShowMissing plays its animation
 * under the lock, then passes its remark to ShowBbt.
 */
#include "story/remarks.h"

#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"
#include "story/answers.h"

// A table of the player's record: which variant of a text was shown.
static Json& Variants(Game& game, const char* name) {
  Json& table = game.record.kx_global[name];
  if (!table.is_object()) table = Json::object();
  return table;
}

// 0 when none was shown yet.
static int KeptVariant(const Json& table, const std::string& id) {
  const auto kept = table.find(id);
  return kept != table.end() && kept->is_number_integer() ? kept->get<int>() : 0;
}

// Any variant but the last one.
static int DrawVariant(Game& game, int count, int last) {
  if (last < 1 || last > count || count == 1) return game.scene.Random(1, count);
  // One number fewer is drawn, and draws from the last one on move up: with 3 variants and last 2,
  // 1 stays 1 and 2 becomes 3.
  const int drawn = game.scene.Random(1, count - 1);
  return drawn < last ? drawn : drawn + 1;
}

std::string FindRemark(const Game& game, const std::string& place, const std::string& thing) {
  const std::string remark = "bbt_" + place + "_" + thing;
  return game.app.strings.Has(remark) ? remark : "";
}

void ShowBbt(Game& game, const std::string& id, int count, bool random) {
  if (!game.record.HasHelp("text")) return;
  std::string text = id;
  if (count > 1) {
    Json& kept = Variants(game, "bbt");
    const int last = KeptVariant(kept, id);
    if (random) {
      const int variant = DrawVariant(game, count, last);
      kept[id] = variant;
      text += "_" + std::to_string(variant);
    } else {  // the next one in turn is kept
      // Here the table holds what comes next, not what was shown: of 3 variants a kept 3 shows
      // `_3` and stores 3 % 3 + 1 = 1. So an id must not mix both ways.
      const int variant = last < 1 || last > count ? 1 : last;
      kept[id] = variant % count + 1;
      text += "_" + std::to_string(variant);
    }
  }
  if (game.record.current_type() == "scr") text += "_sc";
  if (game.app.config.Is("developer") && !game.app.strings.Has(text)) Log("no text for " + text);
  game.interface.blackbartext.Show(text);
}

// The strings are taken by value, since they are needed after the co_await, when a caller's
// temporaries may be gone.
Task ShowMissing(Game& game, std::string animation, std::string sound, std::string remark) {
  game.Lock(true);
  if (sound.empty() && !game.record.HasHelp("text")) Tap(game);
  co_await game.Play(animation, sound);
  game.scene[animation].Opacity(0);
  game.Lock(false);
  ShowBbt(game, remark);
}

void WrongApply(Game& game) {
  if (!game.record.HasHelp("text")) return;
  const std::string id = "bbt_wrongapply";
  Json& kept = Variants(game, "wrongapply");
  const int variant = DrawVariant(game, 3, KeptVariant(kept, id));
  kept[id] = variant;
  game.interface.blackbartext.Show(id + "_" + std::to_string(variant));
  game.story.sound.PlayAudio("sfx", "audio/aud_wrongapply" + std::to_string(game.scene.Random(1, 3)));
}
