#pragma once
#include <string>
#include <vector>

#include "runtime/messages.h"
#include "runtime/task.h"
#include "story/puzzles/ho_hand.h"
#include "story/puzzles/ho_plan.h"
#include "story/puzzles/ho_strip.h"

class Game;

// A hidden-object scene: a heap of things, and a list of some that are to be found in it. It opens as it was
// left, and hands its reward over once, whatever the player does in between. As it stands, a thing is found
// by a press; HoPairs and HoPlaces play the other kinds, and a scene with ways of its own overrides what it
// needs.
class HoScene {
 public:
  // The scene's objects come from `ho_<name>/<name>.xml` in the chapter's folder.
  HoScene(Game& game, HoPlan plan);
  virtual ~HoScene() = default;
  HoScene(const HoScene&) = delete;
  HoScene& operator=(const HoScene&) = delete;

  const std::string& scene() const { return scene_; }  // "ho_homemory1"
  const HoPlan& plan() const { return plan_; }
  // What can be done now, by chance among all there is: one thing to press, or two that belong together.
  // Empty for nothing.
  std::vector<std::string> CreateHint() const;
  void ShowHoHint();                        // point at that
  std::vector<std::string> Places() const;  // where something can be done or put now
  // Close what lies over the scene and has nothing more to show. False when nothing does.
  virtual bool Uncover();

  Tasks& tasks() const;

 protected:
  using Names = std::vector<std::string>;

  // A thing of that entry has been found. It is seen off to its line, unless it is gone already.
  void HoTaskFind(const HoEntry& entry, const std::string& thing);
  void AddFind(const HoEntry& entry, const std::string& thing);    // the record's part of that,
  void CountDown(const HoEntry& entry, const std::string& thing);  // and what is seen of it
  // What covered a thing is out of the way.
  void Unlock(const HoEntry& entry, const std::string& lock);
  void SetOpen(const HoEntry& entry, const std::string& lock);  // the record's part of that
  // To be called whenever something opens or closes over the scene; finds and unlocking do it themselves.
  void ViewChanged();
  void RefreshInput();

  virtual void Bind(const HoEntry& entry, const std::string& thing);     // what the player does to find it
  virtual void BindLock(const HoEntry& entry, const std::string& lock);  // or to get at it
  virtual void OpenLock(const HoEntry& entry, const std::string& lock);  // the player has done that
  virtual void BindNotes();
  virtual void ShowUnlocked(const HoEntry& entry);  // in a scene that was left: what was opened is open
  virtual void Restore() {}                         // what was found is gone; the rest of the picture follows
  virtual void KeepTrack() {}  // what else the record says of all that; it has changed, or is fresh
  virtual void Opened();
  virtual void Closed() {}
  virtual void Found(const HoEntry&) {}                  // and its line is being counted down
  virtual std::string Sign(const HoEntry& entry) const;  // what stands for it on a panel of the scene's own
  virtual Task RevealLast();                             // all the others have been found
  virtual void ShowList();
  virtual HoView View() const;  // what lies over the scene
  virtual std::set<std::string> Live() const;
  virtual Names Objects(const HoEntry& entry) const;            // all that can ever be live of it
  virtual std::vector<Names> Ways(const HoEntry& entry) const;  // to point at it
  virtual void Win();                                           // show the reward; it ends with HandOver

  void Complete();  // the last thing has arrived where it belongs
  void HandOver();  // fire the win, which gives the reward, and leave

  void OpenNote(const std::string& note);
  std::string NoteRemark(const std::string& note) const;
  void CloseNote();  // whichever is open

  const SearchRecord& record() const { return record_; }
  Json& own_record() const;  // as it is saved, for what a scene keeps of its own
  bool IsWon() const;
  bool IsLastLeft() const { return record_.IsLastLeft(); }
  const HoEntry& Entry(const std::string& name) const;
  std::string TextId(const HoEntry& entry) const { return "tsk_" + plan_.name + "_" + entry.name; }

  Game& game_;
  const HoPlan plan_;
  HoHand hand_;
  HoStrip strip_;

 private:
  void Keep();
  void Load();
  void PreOpen();
  void Open();
  void PreClose();
  void Close();
  void BindZones();
  void Clear(const std::string& lock);
  bool IsOutOfReach(const HoEntry& entry) const;
  void ShowNumber();
  std::string Gate(const std::string& zone) const { return "gzz_" + plan_.name + "_" + zone; }
  std::string Number() const { return "txt_" + plan_.name + "_task"; }
  std::string Animation(const std::string& lock) const { return "anm_" + plan_.name + "_" + lock; }
  Task BringLast();
  void SetWon();

  const std::string scene_, opened_, won_;  // the scene, and its two events
  SearchRecord record_;
  std::string open_note_;  // "note1"
  bool is_complete_ = false, is_handed_over_ = false;
  Messages::Subscription complete_, taken_, win_key_;
};

// Make a scene that needs no more than its plan, whatever its kind.
void AddHoScene(Game& game, const HoPlan& plan);
// The one on the screen; null when there is none.
HoScene* FindHoScene(Game& game);
