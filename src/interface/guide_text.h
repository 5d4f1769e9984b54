#pragma once
#include <string>
#include <vector>

#include "interface/scene_view.h"

// The strategy guide as it is written (assets/interface/strategy_guide/): chapters of pages, each with a few
// lines on what to do next. A page names the events that it leads to; which places it shows, and what has
// been done there by then, follows from them.
//
//   <guide title="...">
//     <chapter title="Chapter 1: the attic" of="level1">
//       <page steps="get_keyg1 use_keyg1"><line>Take the key.</line> ...
struct GuideText {
  struct Page {
    std::string title;               // of its chapter
    std::string of;                  // the chapter of the game: "level1"; empty: none
    std::vector<std::string> steps;  // events
    std::vector<std::string> lines;
  };
  struct Entry {
    std::string title;
    int page;
  };
  std::string title;
  std::vector<Entry> contents;
  std::vector<Page> pages;  // the first one is number 1

  // The places where a page's steps are done, as one finds them then.
  std::vector<SceneView> Places(int page) const;
};

// Throws DataError.
GuideText ReadGuide(const std::string& path);
