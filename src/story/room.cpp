#include "story/room.h"

#include <algorithm>

#include "story/talk.h"

namespace story {

std::string Step::Event() const {
  const char* const prefix = kind == Kind::Get ? "get_" : kind == Kind::Use ? "use_" : "clk_";
  return prefix + item;
}

static Step MakeStep(Step::Kind kind, std::string item) {
  Step made;
  made.kind = kind;
  made.item = std::move(item);
  return made;
}
Step get(std::string item) { return MakeStep(Step::Kind::Get, std::move(item)); }
Step use(std::string item) { return MakeStep(Step::Kind::Use, std::move(item)); }
Step click(std::string thing) { return MakeStep(Step::Kind::Click, std::move(thing)); }

Note note(std::string name) {
  Note made;
  made.name = std::move(name);
  return made;
}

Reaction on(std::string event) {
  Reaction made;
  made.event = std::move(event);
  return made;
}

Spot spot(std::string name, Then run) { return {std::move(name), std::move(run)}; }

Turn turn(std::string event, Then run) {
  Turn made;
  made.event = std::move(event);
  made.run = std::move(run);
  return made;
}

Conversation talk(std::string name) {
  Conversation made;
  made.name = std::move(name);
  return made;
}

Names Conversation::Speakers() const {
  Names all{Speaker()};
  for (const std::string& look : looks) {
    const std::size_t colon = look.find(':');
    if (colon == std::string::npos) continue;
    const std::string other = look.substr(0, colon);
    if (std::find(all.begin(), all.end(), other) == all.end()) all.push_back(other);
  }
  return all;
}

void Room::Add(Conversation part) {
  Turn due =
      turn("dlg_" + name + "_" + part.name, [where = name, part](Game& game) { Talk(game, where, part); });
  due.earlier = part.earlier;
  turns.push_back(std::move(due));
  talks.push_back(std::move(part));
}

Tip tip(std::string page) {
  Tip made;
  made.page = std::move(page);
  return made;
}

}  // namespace story
