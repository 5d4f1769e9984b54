#pragma once

class App;

// For whoever draws or writes a place: show it as it is when the story has come so far.
//
//   visit.before=EVENT   all that stands before this event in the chapter's walkthrough has been done
//   visit.done=A,B       these too
//   visit.scene=rm_NAME  go there: a room, a search or a mini-game
//   visit.zone=zz_NAME   open this close-up of it, or deploy_inv_NAME, an item of the bag
//   visit.film=vid_NAME  show that story video as it is after visit.second=N
//
// False when nothing of it is wished.
bool Visit(App& app);
