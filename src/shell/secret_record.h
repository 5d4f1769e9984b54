#pragma once
#include <string>
#include <vector>

#include "runtime/json_fwd.h"

class Record;

// What the timed search asks for, stage by stage. Of each thing there are so many in each of the places.
struct SearchStage {
  std::string thing;
  int count;

  std::string Event() const { return "get_" + thing + "_scr"; }
};
inline const std::vector<SearchStage> kSearchStages{{"puppet", 1},  {"top_hat", 2},  {"hourglass", 3},
                                                    {"compass", 4}, {"lollipop", 5}, {"cameo", 2}};
// In the last one only one thing is to be found, wherever that is.
inline bool IsLastStage(const SearchStage& stage) { return &stage == &kSearchStages.back(); }

inline const std::vector<std::string> kSearchPlaces{"rm_street1", "rm_museum1", "rm_featshall1",
                                                    "rm_theaterhall1"};
inline const std::vector<std::string> kSearchMedals{"win_scr", "less_12minutes", "less_6minutes", "no_hint"};

// What the player's record keeps of the timed search.
class SecretRecord {
 public:
  // One of the things that are hidden.
  struct Spot {
    std::string place, thing;
    int number;
  };

  explicit SecretRecord(Record& record) : record_(record) {}

  static Json Fresh();
  // Begin the search anew. Medals and the best time are for good; the story under way is left alone.
  void Reset();

  static std::vector<Spot> AllSpots();
  bool IsFound(const Spot& spot) const;
  void SetFound(const Spot& spot);
  // What is left of a stage in one place, or in all of them.
  std::vector<Spot> Left(const SearchStage& stage, const std::string& place = "") const;

  void SetGoal(const Spot& spot);    // what a hint would point at
  void SetRunning(bool is_running);  // the stage under way has been announced

  double Time() const;
  void SetTime(double seconds);  // takes the medals away that it is too late for
  double BestTime() const;

  // A medal once earned stays. Until then it can be lost in each search.
  bool IsEarned(const std::string& medal) const;
  bool IsOpen(const std::string& medal) const;
  void Lose(const std::string& medal);
  // The search was won: the medals that are still open are earned, and the time may be the best.
  void Win();
  void End();        // it is over, and the story's extras count it as won
  void SetTaught();  // no later search explains itself

 private:
  Json& Saved() const;
  Record& record_;
};
