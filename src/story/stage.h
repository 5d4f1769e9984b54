#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "runtime/task.h"
#include "story/hint_record.h"
#include "story/puzzles/mini_search.h"
#include "story/scenery.h"

class Game;

// Brings declared rooms to life. From a declaration and its scene file it makes the objects and their first
// state, binds presses and drops, subscribes the events and keeps the hint records; and it runs what the
// player does.
class Stage {
 public:
  explicit Stage(Game& game);

  // Build a room's scene. What a rule needs and the scene file lacks is told in faults().
  void Add(story::Room room);
  // Build the chapter's openable items. They are at hand in every room.
  void Add(std::vector<story::Place> openables);
  // Conversations that wait for a press on a button of the bar, in whatever room.
  void Add(std::vector<story::Conversation> calls);
  // All rooms are there: pieces that are given are counted with those that are found.
  void CountGivenPieces();
  // The chapter begins for this player: what he brings is in the bag.
  void PackBag();

  // Play a scene animation with its sound. A hidden one becomes visible; a missing one ends at once.
  void AnimPlay(const std::string& animation, std::function<void()> then, const std::string& sound = "");

  // Take what a `get_` event stands for. `forced` goes on whatever the energy gate answers.
  void Take(const std::string& event, bool forced = false);
  // An item, or a piece of one, gets into the bag without a pick-up: it flies out of `from`, if that is
  // there.
  void Receive(const std::string& item, const std::string& from = "");
  // Begin the next turn of the story that is due where the player is. Where there is none, the tutorial may
  // speak.
  void GoOn();
  // Something was done, or is over: the story goes on as soon as nothing else is under way.
  void Stir();
  // Say and do what follows. `then` runs once a task that it brings has been read.
  void Follow(const story::Sequel& sequel, std::function<void()> then = {});
  // The conversation that waits for a press on the button; null for none.
  const story::Conversation* DueCall() const;
  void TakeCall();
  // Nothing else goes on now: let the tutorial say what is due where the player is.
  void GiveTip();

  // The marks that a room keeps of its first visit, in the record of `opn_<room>`.
  void SetMark(const std::string& room, const std::string& mark);
  bool HasMark(const std::string& room, const std::string& mark) const;

  // Where a step is done right now: what lies on a note that is shut, at its small picture. Without a type
  // where nobody does it: it comes by itself.
  HintRecord Where(const std::string& event) const;
  bool IsDoneByHand(const std::string& event) const { return where_.contains(event); }
  story::Names DoneByHand() const;
  // Code of its own lets the player do that there.
  void PointTo(const std::string& event, const HintRecord& where) { where_[event] = where; }
  // The thing was let go where that waits for it: it is used, or what leads there opens, or the player is
  // told what is missing. False for what only code of its own can use.
  bool Use(const Want& want);
  // All that still waits for a thing, as it is reached from where the player is.
  std::vector<Want> Wants() const;
  const std::vector<std::unique_ptr<const story::Room>>& rooms() const { return rooms_; }
  const std::vector<std::unique_ptr<const story::Place>>& openables() const { return openables_; }
  const std::vector<std::unique_ptr<const story::Conversation>>& calls() const { return calls_; }
  const story::Room* CurrentRoom() const;  // null where the player is in none
  // All places of that room, and the items of the bag that open.
  std::vector<const story::Place*> PlacesAtHand() const;
  // The one that lies open on the screen: the room, or a close-up. Null for a search or a puzzle.
  const story::Place* PlaceOnScreen() const;
  // The step that is being played: begun, and done as soon as its animation ends.
  const std::string& under_way() const { return under_way_; }
  // The step that ends in this event; null when no place declares one.
  const Located* Find(const std::string& event) const;
  // The events that yield the pieces of an item; none for one that is whole.
  story::Names PiecesOf(const std::string& item) const;
  // The note on which that event's thing lies; null for none.
  const story::Note* HolderOf(const std::string& event) const;
  // The large picture of a note that is being worked on; empty for none. A press on it shuts the note.
  std::string OpenHolder() const { return open_holders_.empty() ? "" : open_holders_.begin()->second; }
  const std::vector<std::string>& faults() const { return faults_; }
  void Fault(const std::string& fault);
  void Expect(const std::string& object);  // it is a fault if the scene file lacks that
  Tasks& tasks() const;

 private:
  // Building.
  void Build(const std::vector<Site>& sites);
  void BindLuggage(const story::Room& room);
  void MakeIcon(const Site& site);
  void MakePieces(const std::string& whole);
  void Bind(const Site& site);
  void BindGet(const Site& site, const story::Step& step);
  void BindUse(const Site& site, const story::Step& step);
  void BindClick(const Site& site, const story::Step& step);
  void BindReturn(const Site& site, const story::Step& step);
  void BindLoose(const Site& site, const story::Step& step);
  void BindSpot(const Site& site, const story::Spot& spot);
  void BindRemark(const Site& site, const std::string& thing);
  void BindReaction(const Site& site, const story::Reaction& reaction);
  void BindZone(const Site& site);
  void BindNote(const Site& site, const story::Note& note);
  void BindTurn(const story::Room& room, const story::Turn& turn);
  void BindLifecycle(const story::Room& room);
  void MarkGate(const std::string& gate);
  void SubscribePhases(const Site& site, const std::string& event, std::function<void()> inv,
                       std::function<void()> beg, std::function<void()> end);
  HintRecord MakeHint(const Site& site, const std::string& type) const;
  void CheckPlace(const Site& site);

  // Playing.
  void Fire(const Site& site, const std::string& event);
  void TakeAlong(const story::Names& items);
  Task TakeSign(Site site, const story::Step& step);
  Task PlayTaken(Site site, const story::Step& step);
  Task PlayUse(Site site, const story::Step& step);
  std::vector<const story::Joint*> CompletedBy(const Site& site, const std::string& last_item) const;
  Task PlayJoint(Site site, const story::Joint& joint, std::string last_item);
  Task PlayAct(Site site, const story::Names& hidden, std::vector<story::Played> played);
  void Finish(const Site& site, const story::Step& step);
  Task PlayClick(Site site, const story::Step& step);
  Task PlayIdle(Site site, const story::Step& step, std::string pressed);
  Task MoveHolder(Site site, const story::Note& note, bool open);
  void ShutHolder(const Site& site, const story::Note& note);
  void ReadNote(const Site& site, const story::Note& note);
  void Speak(const std::string& room, const std::string& voice);
  void Unfold(const Site& site, const story::Note& note);
  void BindReading(const Site& site, const story::Note& note);
  void Open(const story::Room& room);
  const story::Turn* DueTurn(const story::Room& room, const std::string& zone = "") const;
  bool BeginTurn();
  bool IsQuiet() const;
  Task PlayTurn(const story::Room& room, const story::Turn& turn);
  void GiveTip(const story::Room& room, story::Tip::Moment moment, const std::string& zone);
  bool IsWhole(const std::string& thing) const;  // all its pieces are there
  void UpdateCount(const std::string& whole);
  std::string WholeOf(const std::string& item) const;  // what it is a piece of, or the item itself
  // Through the open ways of a room one sees the next ones, as they are by now.
  void ShowNextRooms(const story::Room& room);
  void RefreshSparkles(const story::Room& room);
  void RefreshSparkles(const story::Place& place);
  // Onto what is drawn of their things. That takes a while, so it waits until they are seen.
  void PlaceSparkles(const story::Place& place);

  Game& game_;
  Scenery scenery_;
  std::vector<std::unique_ptr<const story::Room>> rooms_;
  std::vector<std::unique_ptr<const story::Place>> openables_;
  std::vector<std::unique_ptr<const story::Conversation>> calls_;
  // By event: the steps, where everything is done, and the notes that hold it.
  std::map<std::string, Located> steps_;
  std::map<std::string, HintRecord> where_;
  std::map<std::string, std::pair<Site, const story::Note*>> holders_;
  std::map<std::string, std::vector<std::string>> pieces_;  // whole item -> events of its pieces
  std::map<std::string, std::string> open_holders_;  // notes that are being worked on -> their large pictures
  std::vector<std::unique_ptr<MiniSearch>> searches_;
  std::vector<std::string> faults_;
  std::map<std::string, std::pair<Point, std::string>>
      sparkling_;  // things: where they lie, and their picture
  std::string under_way_;
  std::string begun_;  // the turn that began last, since the room was entered
  bool is_stirred_ = false;
};
