#pragma once
#include <string>

// Where a step is done, for whoever wants to point at it: the hint, the walkthrough, the tests.
struct HintRecord {
  std::string type;   // get, use, click, or win: a whole scene to search
  std::string thing;  // what is let go there: of a use, and of a click that a tool does, too
  std::string place;  // what to take, to press, or to put the thing on
  // "rm_attic1"; for what is done inside an openable item "int_deploy_inv"; empty: anywhere
  std::string room;
  std::string zz, zz_gate;  // the close-up that holds it, and what opens that: a gate, or an item's icon
};

// A place waits for a thing: one of the bag, or one that lies there.
struct Want {
  std::string event, thing;
  std::string place;         // where it is let go
  bool leads_there = false;  // that is a gate, or an item of the bag, and the place lies behind it
  bool is_early = false;     // something else has to be done before
  std::string area;          // an open note, or the inside of an item, takes it anywhere; else empty
};
