#include <algorithm>
#include <sstream>
#include <utility>

#include "sounds/foley.h"
#include "sounds/kinds.h"
#include "sounds/synth.h"

namespace sounds {
namespace {

// How loud a sound is at its loudest. What comes again and again is hardly there.
constexpr double kFaint = 0.016, kSoft = 0.038, kPlain = 0.07, kFeast = 0.088;

// The chimes are tuned to the main theme.
constexpr double kD = 587.3, kF = 698.5, kA = 880, kHighC = 1046.5, kHighD = 1174.7;

struct Made {
  const char* words;  // any of them in a name means it
  double loudness;
  std::vector<Stroke> strokes;  // gesture, start, seconds, pitch, loudness
};

// The first that a name speaks of is played, so what is special stands above what is common.
const Made kMade[] = {
    // --- Under the pointer, over and over
    {"_type_", kFaint, {{Knock, 0, 0.03, 950, 1}}},
    {"_menter_ _buttonmap_", kFaint, {{Brush, 0, 0.15, 1300, 1}}},
    {"_press_nothing_", kFaint, {{Knock, 0, 0.05, 240, 1}}},
    {"_timer1_", kFaint, {{Knock, 0, 0.04, 1300, 1}}},

    // --- Answers
    {"wrong _charge_", kPlain, {{Knock, 0, 0.1, 233, 0.8}, {Knock, 0.12, 0.14, 196, 1}}},
    {"_right_", kPlain, {{Knock, 0, 0.08, 350, 1}, {Chime, 0.05, 0.7, kHighC, 0.4}}},
    {"_get_inv_ _take_doll_",
     kPlain,
     {{Whoosh, 0, 0.25, 900, 0.6}, {Chime, 0.06, 0.5, kA, 0.5}, {Chime, 0.14, 0.7, kHighD, 0.5}}},
    {"_bell_timer_", kPlain, {{Chime, 0, 1.1, kHighD, 1}, {Chime, 0.15, 1.2, kHighD, 0.7}}},
    {"_hinton_", kPlain, {{Chime, 0, 0.8, kA, 0.6}, {Chime, 0.1, 1, kHighC, 0.5}}},
    {"_open_win_",  // the lid of a riddle
     kFeast,
     {{Ratchet, 0, 0.25, 900, 0.5},
      {Creak, 0.25, 0.45, 440, 0.3},
      {Chime, 0.45, 0.9, kA, 0.5},
      {Chime, 0.57, 1.2, kHighD, 0.5}}},
    {"_win_ _achievement_show_ _achievments_ _global_task_",
     kFeast,
     {{Chime, 0, 0.9, kD, 1},
      {Chime, 0.11, 0.9, kF, 0.9},
      {Chime, 0.22, 1, kA, 0.9},
      {Chime, 0.36, 1.5, kHighD, 1}}},

    // --- Animals, and what they eat
    {"_crow_",
     kPlain,
     {{Whoosh, 0, 0.5, 600, 0.4}, {Creak, 0.3, 0.14, 620, 0.8}, {Creak, 0.52, 0.2, 560, 1}}},
    {"monkey",
     kPlain,
     {{Chatter, 0, 0.08, 980, 0.6}, {Chatter, 0.12, 0.08, 1100, 0.8}, {Chatter, 0.24, 0.12, 900, 1}}},
    {"horse saddle",
     kPlain,
     {{Knock, 0, 0.06, 520, 1}, {Knock, 0.15, 0.06, 430, 0.8}, {Knock, 0.34, 0.06, 520, 0.9}}},
    {"_hay3_ hayloft pitchfork",
     kPlain,
     {{Rustle, 0, 0.5, 1700, 1}, {Brush, 0.2, 0.7, 1100, 0.5}, {Rustle, 0.6, 0.4, 1500, 0.7}}},
    {"berries banana cracker",
     kSoft,
     {{Rustle, 0, 0.12, 1500, 1}, {Knock, 0.1, 0.05, 380, 0.7}, {Rustle, 0.26, 0.14, 1300, 0.9}}},

    // --- Magic, light and fire
    {"_symbol_ _panel_ _yard4_use_ _house4_use_ _apartment4_use_ shine _magic_ morphing appear timependant2 "
     "lifeamulet "
     "talentcane3 teleport _hint_open_ _hint_click_",
     kPlain,
     {{Whoosh, 0, 0.7, 800, 0.5}, {Shimmer, 0.05, 1.1, kD, 0.3}}},
    {"flint matches2 gascutter stove1_on firesphere",
     kPlain,
     {{Brush, 0, 0.15, 2600, 1}, {Crackle, 0.1, 0.9, 420, 0.8}}},
    {"oillamp4 _light_ _on_ lantern2 _star2_ powerbutton signalpanel",
     kPlain,
     {{Clink, 0, 0.07, 800, 1}, {Shimmer, 0.1, 0.9, kD, 0.2}}},
    {"sagebrush smokerbody1_anim", kPlain, {{Crackle, 0, 0.9, 380, 1}, {Whoosh, 0.4, 0.6, 500, 0.7}}},
    {"bellows _smoker1_", kPlain, {{Whoosh, 0, 0.3, 520, 1}, {Whoosh, 0.35, 0.3, 480, 0.8}}},

    // --- What is heard in the mini-games
    // The seven keys of the piano that still sound.
    {"mgkeys4_note_1", kPlain, {{Piano, 0, 1.4, kD / 2, 1}}},
    {"mgkeys4_note_2", kPlain, {{Piano, 0, 1.4, kF / 2, 1}}},
    {"mgkeys4_note_3", kPlain, {{Piano, 0, 1.4, kA / 2, 1}}},
    {"mgkeys4_note_4", kPlain, {{Piano, 0, 1.4, kHighC / 2, 1}}},
    {"mgkeys4_note_5", kPlain, {{Piano, 0, 1.4, kD, 1}}},
    {"mgkeys4_note_6", kPlain, {{Piano, 0, 1.4, kF, 1}}},
    {"mgkeys4_note_7", kPlain, {{Piano, 0, 1.4, kA, 1}}},
    {"mgkeys4_move", kFaint, {{Brush, 0, 0.15, 1300, 1}}},
    {"mgshooting4_shot", kPlain, {{Knock, 0, 0.12, 120, 1}, {Whoosh, 0.02, 0.25, 900, 0.6}}},
    {"mgshooting4_hit", kPlain, {{Clink, 0, 0.25, 620, 1}, {Knock, 0.2, 0.1, 240, 0.5}}},
    {"mgfight2_hit_2",
     kPlain,
     {{Whoosh, 0, 0.2, 1100, 0.8}, {Clink, 0.12, 0.2, 1900, 0.7}}},  // a thread is cut
    {"mgfight2_hit_1 mgmagic3_hit_1", kPlain, {{Whoosh, 0, 0.5, 380, 1}, {Creak, 0.2, 0.5, 190, 0.5}}},
    {"mgmagic3_hit_2", kPlain, {{Shimmer, 0, 0.9, kD, 0.6}, {Chime, 0.1, 0.9, kHighD, 0.5}}},
    {"mglabyrinth3_move", kSoft, {{Rustle, 0, 0.12, 900, 1}, {Rustle, 0.2, 0.12, 780, 0.9}}},  // on gravel
    {"mgway4_move mgfight2_move", kPlain, {{Slide, 0, 0.8, 260, 1}, {Knock, 0.8, 0.12, 150, 0.6}}},
    {"mguniverse4_move", kPlain, {{Ratchet, 0, 0.3, 900, 1}}},

    // --- Strings and brass
    {"piano _note4_", kPlain, {{Piano, 0, 1.2, kD / 2, 0.8}, {Piano, 0.09, 1.4, kA / 2, 0.6}}},
    {"cello", kPlain, {{Cello, 0, 0.7, kD / 4, 0.8}, {Cello, 0.6, 1.1, kA / 4, 0.9}}},
    {"posthorn4 _horn2_", kPlain, {{Horn, 0, 0.2, kD / 2, 0.8}, {Horn, 0.2, 0.9, kA / 2, 1}}},
    {"_bells4_", kPlain, {{Jingle, 0, 0.2, 2300, 0.7}, {Jingle, 0.2, 0.4, 2600, 1}}},

    // --- Paper, cloth, brushes, fluids
    {"_scissors4_ _scissors1_ _scissors_ scissors1_anim cutters4",
     kPlain,
     {{Clink, 0, 0.08, 1500, 0.5}, {Rustle, 0.04, 0.3, 1900, 1}, {Clink, 0.3, 0.08, 1400, 0.5}}},
    {"eleanorsmap4 instruction4 branch4 _leaves_ _list_ notebook paper clue _hint_txt_ _openmap_ _closemap_ "
     "_map_ parchment "
     "picturepart sticker _card1_ "
     "_pass1_ _code1_ sugar insects _letter_ envelope4 _poster4_ address4 petals4 herbs4 "
     "_book2_ spellbook photograph ticket2_ forestmap2 scroll2 bouquet3 thorns",
     kSoft,
     {{Rustle, 0, 0.32, 2200, 1}, {Rustle, 0.2, 0.2, 1700, 0.6}}},
    {"dough4 pouch4 buttonhole4 _panel4_anim_ floss4 curtain fan2 cord cylinder cover2 cloth2 _take_stuff_ "
     "_take_inventory_ _rope4_ _hook4_ sailcloth4 kite4",
     kPlain,
     {{Whoosh, 0, 0.4, 700, 1}, {Whoosh, 0.3, 0.5, 550, 0.8}}},
    {"washcloth4 _ink4_ _rust_ _clean_ makeup powder puff _van1_loop_ seasalt4 pesticide3 _brush4_ "
     "desktop4_draw",
     kSoft,
     {{Brush, 0, 0.8, 1500, 1}}},
    {"acid4 testtube4 craft4_anim bubbles vinegar agent essentialoil4 skimmer3 honey smellingsalt4 "
     "recipe4_anim",
     kPlain,
     {{Drop, 0, 0.08, 620, 1}, {Drop, 0.17, 0.07, 760, 0.7}, {Brush, 0.25, 0.6, 1300, 0.4}}},

    {"water pumpstation bucket fountain2",
     kPlain,
     {{Drop, 0, 0.1, 420, 1}, {Brush, 0.05, 0.8, 1100, 0.4}, {Drop, 0.36, 0.1, 520, 0.8}}},
    {"crimescene2_anim",  // a balloon goes up, and comes down
     kPlain,
     {{Whoosh, 0, 1.7, 520, 0.6}, {Whoosh, 1.8, 1.5, 380, 0.7}, {Knock, 3.3, 0.12, 200, 0.6}}},

    // --- Wood and thread
    {"jointer stacks woods knife nailpuller planks sandpaper",
     kPlain,
     {{Slide, 0, 0.38, 900, 1}, {Slide, 0.44, 0.38, 1020, 0.9}, {Knock, 0.85, 0.08, 330, 0.6}}},
    {"_sew_",
     kPlain,
     {{Ratchet, 0, 0.8, 1400, 1}, {Ratchet, 0.9, 0.9, 1500, 1}, {Clink, 1.9, 0.06, 900, 0.5}}},

    // --- Metal, glass and stone
    {"coin token4", kPlain, {{Coins, 0, 0.35, 1500, 1}, {Clink, 0.4, 0.06, 700, 0.6}}},
    {"_lock_ unlock key hairpin employeecard emblem4",
     kPlain,
     {{Ratchet, 0, 0.12, 1500, 0.4}, {Clink, 0.2, 0.05, 800, 0.9}, {Knock, 0.23, 0.09, 260, 1}}},
    {"glass _cup teapottile spoontile figur eye2 _girl_ crystal diamond mirrorshard lightbulb apple pendant "
     "planet pearl4 _ring4_ figurine4",
     kPlain,
     {{Glass, 0, 0.35, 1250, 0.7}, {Knock, 0.01, 0.07, 380, 0.6}}},
    {"chisel mallet bar1_anim hammer nail",
     kPlain,
     {{Clink, 0, 0.1, 1150, 0.8}, {Knock, 0.01, 0.14, 210, 1}, {Slide, 0.1, 0.3, 700, 0.6}}},
    {"_stone4_ _stone_ grindstone scraper file4 file3",
     kSoft,
     {{Slide, 0, 0.35, 1500, 1}, {Slide, 0.4, 0.35, 1650, 1}}},
    {"_brace4_ ottoman4_play ottoman4_move sextant4 compass4 _mech _gear hand_ roll spinner screw wrench "
     "lever "
     "retainer3 ratchet4 _arrow_ reset",
     kPlain,
     {{Ratchet, 0, 0.4, 1100, 1}, {Knock, 0.42, 0.1, 240, 0.8}}},
    {"shackles4 halfsun4 halfmoon4 star4 _tube4_ forceps4 amulet4 golddisc4 nozzle trigger mold _cap1_ plate "
     "badge windrose handle vorn stove _off_ _lettere4_ _letterl4_ _rod4_ "
     "shuriken2 crossbow2 _bow2_ _arrow2_ tweezers2 armory2_move chain4 carabin cuffs carcass chandelier3 "
     "stirrup3 spur3 stud3 opener3 magnetrope wire4 pointer4",
     kPlain,
     {{Clink, 0, 0.12, 950, 1}, {Knock, 0.01, 0.06, 300, 0.8}}},

    {"radio3_click",  // between two stations
     kPlain,
     {{Ratchet, 0, 0.15, 1300, 0.6}, {Brush, 0.1, 0.6, 3300, 0.7}, {Chime, 0.5, 0.7, kA, 0.4}}},
    {"turtle3", kPlain, {{Slide, 0, 0.4, 620, 1}, {Knock, 0.42, 0.1, 340, 0.7}}},

    // --- Doors and drawers
    {"_open_cell_ bust1_open labyrinth3_move barngate3_open gardenturtle3_open",
     kPlain,
     {{Slide, 0, 1, 190, 1}, {Knock, 0.95, 0.25, 120, 0.9}}},
    {"slider", kPlain, {{Slide, 0, 0.35, 420, 1}, {Knock, 0.33, 0.12, 190, 0.9}}},
    {"closedoor", kPlain, {{Creak, 0, 0.22, 380, 0.2}, {Knock, 0.22, 0.2, 150, 1}}},
    {"open _door_",
     kPlain,
     {{Clink, 0, 0.05, 850, 0.5}, {Creak, 0.08, 0.6, 400, 0.4}, {Knock, 0.7, 0.15, 160, 0.5}}},

    // --- Whatever else is done
    {"enter_ hide skip change", kSoft, {{Whoosh, 0, 0.4, 650, 1}}},
    {"take", kSoft, {{Brush, 0, 0.12, 1200, 0.6}, {Knock, 0.05, 0.05, 480, 1}}},
    {"click guidance", kSoft, {{Knock, 0, 0.06, 420, 1}}},
    {"", kPlain, {{Knock, 0, 0.1, 290, 1}, {Knock, 0.07, 0.12, 230, 0.6}}},
};

bool SpeaksOf(const std::string& name, const Made& made) {
  std::istringstream words(made.words);
  std::string word;
  while (words >> word) {
    if (name.find(word) != std::string::npos) return true;
  }
  return !*made.words;
}

bool IsTuned(const Stroke& stroke) {
  constexpr decltype(Stroke::gesture) kTuned[] = {Chime, Shimmer, Piano, Cello, Horn};
  return std::find(std::begin(kTuned), std::end(kTuned), stroke.gesture) != std::end(kTuned);
}

// Each name has its own hand: a little higher or slower than the next, but never out of tune.
Samples Play(const Made& made, const std::string& name, Studio& studio) {
  Foley foley;
  for (const char letter : name) foley.chance = (foley.chance ^ std::uint32_t(letter)) * 16777619;
  const double height = 0.9 + 0.2 * foley.Chance(), pace = 0.9 + 0.2 * foley.Chance();
  for (Stroke stroke : made.strokes) {
    if (!IsTuned(stroke)) stroke.pitch *= height;
    stroke.start *= pace;
    stroke.gesture(foley, stroke);
  }
  // What still misses something only stirs when it is touched.
  const bool stirs = name.find("_xx_") != std::string::npos || name.ends_with("_idle_");
  return Finish(std::move(foley), stirs ? std::min(made.loudness, kSoft) : made.loudness, studio);
}

}  // namespace

Samples MakeEffect(const std::string& path, Studio& studio) {
  const std::string name = '_' + path.substr(path.rfind('/') + 1) + '_';
  const Made* made = kMade;
  while (!SpeaksOf(name, *made)) ++made;
  return Play(*made, name, studio);
}

}  // namespace sounds
