/*
 * Turns the name at the end of a path into a short sound effect, with no recording behind it.
 * MakeEffect cuts the name out and puts "_" around it, FindMade picks the table row whose word
 * ends latest in it, and Play draws the strokes of that row into one Foley, which Finish turns
 * into samples. The name is used twice, to choose the row and to seed the dice, so two names on
 * one row still differ a little. The table is filled at program start, since its rows hold
 * vectors, so MakeEffect must not run while other globals are still being set up.
 */
#include <algorithm>
#include <cctype>
#include <sstream>
#include <string_view>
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

// One row of the table: a recipe shared by all the names its words are found in. Rows are only
// read. FindMade hands out a reference into the table, and Play changes copies of the strokes.
struct Made {
  // Words are split at blanks, and a long list is several literals that the language joins without
  // a gap. The blank before each closing quote therefore matters: without it "spell4_3 " and
  // "spell4_4" would become the one word "spell4_3spell4_4", and neither would be found.
  const char* words;  // any of them in a name means it
  // Goes to Finish for the sound as a whole, apart from the loudness each stroke carries, which
  // weighs the strokes against each other. Play may lower it to kSoft, but never raises it.
  double loudness;
  // Starts count from the beginning of the sound, not from the stroke before: "_sew_all" has 0,
  // 0.9 and 1.9. Strokes may overlap, as the two chimes of "hinton_sfx" do. The pitches of tuned
  // gestures are built from the theme's notes, and halving one takes it down an octave, so kA / 2
  // is 440.
  std::vector<Stroke> strokes;  // gesture, start, seconds, pitch, loudness
};

// A name is heard from its end, as names are put together: "aud_use_sandpaper2" is sandpaper before it is
// paper, and paper before it is a use. Of words that end together the longest counts, so it doesn't matter
// which stands first here. One that begins with "_" is a whole part of a name.
const Made kMade[] = {
    // --- Under the pointer, over and over
    {"_type", kFaint, {{Type, 0, 3, 950, 1}}},
    {"_menter buttonmap_enter buttonmap_leave", kFaint, {{Brush, 0, 0.15, 1300, 1}}},
    {"press_nothing", kFaint, {{Knock, 0, 0.05, 240, 1}}},
    {"_timer1", kFaint, {{Knock, 0, 0.04, 1300, 1}}},
    {"_counter", kFaint, {{Ratchet, 0, 0.06, 1500, 1}}},

    // --- Answers
    {"_wrong _wrongapply _charge", kPlain, {{Knock, 0, 0.1, 233, 0.8}, {Knock, 0.12, 0.14, 196, 1}}},
    {"_right", kPlain, {{Knock, 0, 0.08, 350, 1}, {Chime, 0.05, 0.7, kHighC, 0.4}}},
    {"get_inv_sfx take_doll",
     kPlain,
     {{Whoosh, 0, 0.25, 900, 0.6}, {Chime, 0.06, 0.5, kA, 0.5}, {Chime, 0.14, 0.7, kHighD, 0.5}}},
    {"bell_timer", kPlain, {{Chime, 0, 1.1, kHighD, 1}, {Chime, 0.15, 1.2, kHighD, 0.7}}},
    {"hinton_sfx", kPlain, {{Chime, 0, 0.8, kA, 0.6}, {Chime, 0.1, 1, kHighC, 0.5}}},
    {"open_win",  // the lid of a riddle
     kFeast,
     {{Ratchet, 0, 0.25, 900, 0.5},
      {Creak, 0.25, 0.45, 440, 0.3},
      {Chime, 0.45, 0.9, kA, 0.5},
      {Chime, 0.57, 1.2, kHighD, 0.5}}},
    {"_win win_after achievement_show achievments_appear_sound global_task",
     kFeast,
     {{Chime, 0, 0.9, kD, 1},
      {Chime, 0.11, 0.9, kF, 0.9},
      {Chime, 0.22, 1, kA, 0.9},
      {Chime, 0.36, 1.5, kHighD, 1}}},

    // --- Animals, and what they eat
    {"_crow crow_appear",
     kPlain,
     {{Whoosh, 0, 0.5, 600, 0.4}, {Creak, 0.3, 0.14, 620, 0.8}, {Creak, 0.52, 0.2, 560, 1}}},
    {"monkey monkey2_take_stuff",
     kPlain,
     {{Chatter, 0, 0.08, 980, 0.6}, {Chatter, 0.12, 0.08, 1100, 0.8}, {Chatter, 0.24, 0.12, 900, 1}}},
    {"horse carousel stable3_1 stable3_2",
     kPlain,
     {{Knock, 0, 0.06, 520, 1}, {Knock, 0.15, 0.06, 430, 0.8}, {Knock, 0.34, 0.06, 520, 0.9}}},
    {"saddle leather things gloves",
     kPlain,
     {{Creak, 0, 0.25, 280, 0.5}, {Whoosh, 0.05, 0.35, 420, 0.7}, {Knock, 0.3, 0.1, 190, 0.7}}},
    {"_hay hayloft pitchfork",
     kPlain,
     {{Rustle, 0, 0.5, 1700, 1}, {Brush, 0.2, 0.7, 1100, 0.5}, {Rustle, 0.6, 0.4, 1500, 0.7}}},
    {"berries banana cracker grapes pretzel lollipop provisions4_1 provisions4_2",
     kSoft,
     {{Rustle, 0, 0.12, 1500, 1}, {Knock, 0.1, 0.05, 380, 0.7}, {Rustle, 0.26, 0.14, 1300, 0.9}}},

    // --- Magic, light and fire
    {"symbol click_panel yard4_use house4_use apartment4_use_2 apartment4_use_3 spell4_2 spell4_3 "
     "spell4_4 spell shine _magic morphing appear pendant2 amulet3 talentcane teleport hint_open "
     "hint_click_use globe4_1 globe4_2 brokenheart goodstone talentstone hangeramulet wheatamulet comet "
     "light_1",
     kPlain,
     {{Whoosh, 0, 0.7, 800, 0.5}, {Shimmer, 0.05, 1.1, kD, 0.3}}},
    {"diss dissappear",  // the light goes as it came
     kPlain,
     {{Shimmer, 0, 0.8, kD, 0.25}, {Whoosh, 0.3, 0.9, 520, 0.6}}},
    {"magiccane magiccane3_anim",
     kPlain,
     {{Slide, 0, 0.3, 820, 0.7}, {Knock, 0.28, 0.1, 360, 1}, {Shimmer, 0.35, 1, kD, 0.3}}},
    {"flint matches stove1_on firesphere",
     kPlain,
     {{Brush, 0, 0.15, 2600, 1}, {Crackle, 0.1, 0.9, 420, 0.8}}},
    {"weldingmachine gascutter laser",
     kPlain,
     {{Clink, 0, 0.06, 900, 0.5}, {Slide, 0.05, 1.2, 5200, 0.5}, {Crackle, 0.05, 1.2, 1500, 1}}},
    {"oillamp _light _on lantern star2 powerbutton signalpanel lightbulb anim_light",
     kPlain,
     {{Clink, 0, 0.07, 800, 1}, {Shimmer, 0.1, 0.9, kD, 0.2}}},
    {"sagebrush smokerbody smokerbody1_anim",
     kPlain,
     {{Crackle, 0, 0.9, 380, 1}, {Whoosh, 0.4, 0.6, 500, 0.7}}},
    {"bellows _smoker1 inv_pump2_1", kPlain, {{Whoosh, 0, 0.3, 520, 1}, {Whoosh, 0.35, 0.3, 480, 0.8}}},
    {"candle",
     kSoft,
     {{Knock, 0, 0.06, 310, 0.8}, {Brush, 0.14, 0.1, 2400, 0.5}, {Crackle, 0.2, 0.6, 460, 0.5}}},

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
    {"mgchanges3_click",
     kSoft,
     {{Glass, 0, 0.25, 1150, 0.8}, {Knock, 0, 0.05, 420, 0.5}}},  // a sign is answered
    {"mglabyrinth3_move mglabyrinth3_move_1 mglabyrinth3_move_2",
     kSoft,
     {{Rustle, 0, 0.12, 900, 1}, {Rustle, 0.2, 0.12, 780, 0.9}}},  // on gravel
    {"mgway4_move mgfight2_move", kPlain, {{Slide, 0, 0.8, 260, 1}, {Knock, 0.8, 0.12, 150, 0.6}}},
    {"mguniverse4_move mguniverse4_mg", kPlain, {{Ratchet, 0, 0.3, 900, 1}}},
    {"crimescene2_anim_loc",  // a balloon goes up, and comes down
     kPlain,
     {{Whoosh, 0, 1.7, 520, 0.6}, {Whoosh, 1.8, 1.5, 380, 0.7}, {Knock, 3.3, 0.12, 200, 0.6}}},
    // Between two stations.
    {"radio radio3_click regulator display",
     kPlain,
     {{Ratchet, 0, 0.15, 1300, 0.6}, {Brush, 0.1, 0.6, 3300, 0.7}, {Chime, 0.5, 0.7, kA, 0.4}}},

    {"open_clock",  // a cuckoo comes out
     kPlain,
     {{Ratchet, 0, 0.25, 1300, 0.5}, {Horn, 0.35, 0.16, kHighC, 0.7}, {Horn, 0.6, 0.28, kA, 0.7}}},
    {"homuse3_1",  // a musical box is wound, and plays
     kPlain,
     {{Ratchet, 0, 0.45, 1200, 0.7}, {Chime, 0.6, 0.7, kA, 0.7}, {Chime, 0.85, 0.9, kHighD, 0.7}}},

    // --- Strings and brass
    {"piano note4_1 note4_2 corda", kPlain, {{Piano, 0, 1.2, kD / 2, 0.8}, {Piano, 0.09, 1.4, kA / 2, 0.6}}},
    {"cello hohistory2_1", kPlain, {{Cello, 0, 0.7, kD / 4, 0.8}, {Cello, 0.6, 1.1, kA / 4, 0.9}}},
    {"_posthorn _horn", kPlain, {{Horn, 0, 0.2, kD / 2, 0.8}, {Horn, 0.2, 0.9, kA / 2, 1}}},
    {"bells hohistory2_12", kPlain, {{Jingle, 0, 0.2, 2300, 0.7}, {Jingle, 0.2, 0.4, 2600, 1}}},
    {"ratchet4", kPlain, {{Ratchet, 0, 0.45, 700, 1}, {Ratchet, 0.55, 0.5, 740, 1}}},

    // --- Paper
    {"_hint_txt_sfx _clue clue_show clue_hide _openmap _closemap map list diary paper papers parchment "
     "picturepart sticker card pass code letter envelope poster address instruction book ticket scroll "
     "photograph clean_thorns evidence_add_right_panel divide_papers paper_shows recipe spellbook3_open "
     "hohistory2_8 leaf",
     kSoft,
     {{Rustle, 0, 0.32, 2200, 1}, {Rustle, 0.2, 0.2, 1700, 0.6}}},
    // --- Leaves and what is light
    {"flower branch leaves petals herbs bouquet thorns wreath canopy insects sugar hohistory2_5",
     kSoft,
     {{Rustle, 0, 0.22, 1250, 1}, {Brush, 0.12, 0.35, 2100, 0.6}, {Rustle, 0.34, 0.2, 1050, 0.7}}},
    {"feather featherfan entrance4_anim_1",
     kSoft,
     {{Brush, 0, 0.5, 3000, 0.8}, {Whoosh, 0.25, 0.5, 1500, 0.5}}},

    // --- Cloth and thread
    {"dough pouch curtain fan cord cover cloth mat patch outfit wig decor pennant kite kite4_anim_1 "
     "kite4_anim_2 brokenkite4_off puppetshow ottoman stuff stuffs take_inventory take_stuff "
     "_take_stuff_1 take_stuff_2lvl use_stuff_4lvl hosecrets4_take_1 hosecrets4_drop_1 zz_stend_insert "
     "hohistory2_11 mgfan2_insert mgfan2_take mgfan2 buttonhole sack bag panel4_anim cylinder barrette "
     "hostorage4_4 take_panel",
     kPlain,
     {{Whoosh, 0, 0.4, 700, 1}, {Whoosh, 0.3, 0.5, 550, 0.8}}},
    {"thread needle floss",
     kSoft,
     {{Clink, 0, 0.04, 2600, 0.4}, {Brush, 0.05, 0.3, 2900, 1}, {Brush, 0.42, 0.3, 2500, 0.9}}},
    {"rope hook",
     kPlain,
     {{Whoosh, 0, 0.3, 900, 0.8}, {Creak, 0.3, 0.4, 300, 0.5}, {Clink, 0.32, 0.08, 700, 0.6}}},
    {"_sew_all",
     kPlain,
     {{Ratchet, 0, 0.8, 1400, 1}, {Ratchet, 0.9, 0.9, 1500, 1}, {Clink, 1.9, 0.06, 900, 0.5}}},
    {"scissors cutters tweezers table_cut brokenscissors1_anim hair barrette",
     kPlain,
     {{Clink, 0, 0.08, 1500, 0.5}, {Rustle, 0.04, 0.3, 1900, 1}, {Clink, 0.3, 0.08, 1400, 0.5}}},

    // --- What is rubbed on, strewn, poured or sprayed
    {"brush ink rust _clean makeup powder puff van1_loop salt desktop4_draw ponytail",
     kSoft,
     {{Brush, 0, 0.8, 1500, 1}}},
    {"soap washcloth luffa swing",
     kSoft,
     {{Brush, 0, 0.5, 1100, 1}, {Drop, 0.3, 0.06, 900, 0.5}, {Brush, 0.55, 0.5, 1300, 0.9}}},
    {"spray pesticide hose",
     kSoft,
     {{Brush, 0, 0.35, 5600, 1}, {Brush, 0.45, 0.55, 5100, 0.9}, {Drop, 0.95, 0.06, 1100, 0.3}}},
    {"acid testtube anim_mix bubbles vinegar agent oil skimmer honey syrup elixir cream smellingsalt "
     "recipe4_anim craft resin honeyspoon",
     kPlain,
     {{Drop, 0, 0.08, 620, 1}, {Drop, 0.17, 0.07, 760, 0.7}, {Brush, 0.25, 0.6, 1300, 0.4}}},
    {"water pump pumpstation bucket bucket2_anim water_off fountain crane well well2_move_2 well2_move_3 "
     "well2_move_middle anim_stuffs homuse3_2 howater2_take",
     kPlain,
     {{Drop, 0, 0.1, 420, 1}, {Brush, 0.05, 0.8, 1100, 0.4}, {Drop, 0.36, 0.1, 520, 0.8}}},

    // --- Wood
    {"jointer stacks woods knife nailpuller planks sandpaper awl",
     kPlain,
     {{Slide, 0, 0.38, 900, 1}, {Slide, 0.44, 0.38, 1020, 0.9}, {Knock, 0.85, 0.08, 330, 0.6}}},
    {"board boards cane stick mask step ladder firewood3_1 firewood3_2 firewood3_3 trunk blank stand "
     "stand1_use_1 crown3 wood faces trash hostorage4_3 up down pumpkinhandle totem ladderframe portrait",
     kPlain,
     {{Slide, 0, 0.16, 620, 0.5}, {Knock, 0.14, 0.09, 270, 1}, {Knock, 0.24, 0.08, 340, 0.5}}},
    {"layout colonnade tower window button doll dollhouse puppet pointer2 coach picture hohistory2_3 "
     "fishskeleton",  // toys
     kSoft,
     {{Knock, 0, 0.05, 620, 0.7}, {Knock, 0.13, 0.06, 500, 1}}},
    {"wheel carriage van cart loc",
     kPlain,
     {{Creak, 0, 0.45, 230, 0.5}, {Knock, 0.42, 0.14, 170, 1}, {Ratchet, 0.5, 0.2, 520, 0.4}}},
    // Furniture that stirs when it is touched.
    {"box boxes chest table desktop wardrobe secretaire lectern library armchairs workbench dressingroom "
     "orchestrapit picture1_1 picture1_2 signboard windowsill porch stuffedanimal trophyrack collection",
     kPlain,
     {{Creak, 0, 0.2, 330, 0.4}, {Knock, 0.14, 0.1, 240, 1}}},

    // --- Stone and clay
    {"_stone grindstone stone_2 scraper file",
     kSoft,
     {{Slide, 0, 0.35, 1500, 1}, {Slide, 0.4, 0.35, 1650, 1}}},
    {"tombstone familycrest tile onyx wreckage stoneflower stoneblock statue bust wall tablet cemetery "
     "labyrinth fountain4_1 fountain4_2 turtle turtle3_1 turtle3_2 turtle3_click_2 turtle3_click_4 shell "
     "shellpart starfish pawprint entrance4_anim_2 entrance hands",
     kPlain,
     {{Slide, 0, 0.32, 560, 0.9}, {Knock, 0.3, 0.16, 140, 1}, {Knock, 0.31, 0.05, 520, 0.4}}},
    {"artifact jar props pot", kPlain, {{Glass, 0, 0.2, 520, 0.7}, {Slide, 0.05, 0.25, 480, 0.6}}},
    {"pick trowel ground",
     kPlain,
     {{Clink, 0, 0.08, 820, 0.5}, {Knock, 0.01, 0.14, 170, 1}, {Rustle, 0.1, 0.5, 620, 1}}},
    {"projectile ramrod",
     kPlain,
     {{Slide, 0, 0.5, 330, 0.8}, {Knock, 0.5, 0.22, 95, 1}, {Clink, 0.5, 0.1, 520, 0.4}}},

    // --- Glass
    {"glass cup cups teapottile spoontile figur figurine eye _girl crystal crystalflower diamondshoe "
     "mirrorshard mirror glasses glassdome preciousapple pendant planet pearl greenhouse showcase "
     "cashier magicbowl3_click insert_glass take_glass drop_glass hohistory2_4 hohistory2_9 "
     "hohistory2_10 tray",
     kPlain,
     {{Glass, 0, 0.35, 1250, 0.7}, {Knock, 0.01, 0.07, 380, 0.6}}},
    {"amethystheart sapphireeye _ring ring4 redeye purpleeye rubydrop",  // a gem in its setting
     kPlain,
     {{Glass, 0, 0.4, 2100, 0.6}, {Clink, 0.02, 0.05, 1500, 0.5}, {Knock, 0.12, 0.06, 430, 0.6}}},
    {"chandelierbase chandelierbase3_anim chandelierdetail chandelier",  // drops of glass on iron
     kPlain,
     {{Clink, 0, 0.15, 700, 0.7}, {Jingle, 0.05, 0.3, 2900, 0.5}, {Glass, 0.22, 0.4, 1800, 0.5}}},

    // --- Metal
    {"coin token", kPlain, {{Coins, 0, 0.35, 1500, 1}, {Clink, 0.4, 0.06, 700, 0.6}}},
    {"lock inv_lock key keyg1 hairpin lockpicks employeecard emblem table_open_chest",
     kPlain,
     {{Ratchet, 0, 0.12, 1500, 0.4}, {Clink, 0.2, 0.05, 800, 0.9}, {Knock, 0.23, 0.09, 260, 1}}},
    {"hohistory2_6", kPlain, {{Clink, 0, 0.2, 620, 1}, {Clink, 0.12, 0.1, 760, 0.5}}},  // lies on stone
    {"sword shuriken hohistory2_2", kPlain, {{Slide, 0, 0.28, 4600, 0.8}, {Clink, 0.16, 0.7, 2300, 1}}},
    {"chisel mallet hammer nail bar1_anim bar anvil",
     kPlain,
     {{Clink, 0, 0.1, 1150, 0.8}, {Knock, 0.01, 0.14, 210, 1}, {Slide, 0.1, 0.3, 700, 0.6}}},
    {"chain shackles cuffs carabine carabin magnetrope hohidden3_1 hohidden3_2 hohidden3_3 hohidden3_4",
     kPlain,
     {{Clink, 0, 0.08, 780, 0.8},
      {Clink, 0.09, 0.08, 900, 0.7},
      {Clink, 0.17, 0.08, 720, 0.8},
      {Coins, 0.22, 0.4, 840, 0.9}}},
    {"magnet",
     kPlain,
     {{Clink, 0, 0.04, 1700, 0.5}, {Clink, 0.05, 0.16, 640, 1}, {Knock, 0.05, 0.08, 250, 0.8}}},
    {"crown hohistory2_7 badge windrose star halfmoon halfsun plate lettere letterl golddisc",
     kPlain,
     {{Clink, 0, 0.3, 1350, 0.9}, {Knock, 0.02, 0.06, 420, 0.6}}},
    {"brace ottoman4_play ottoman4_move mainland sextant compass mechanic mech mechanicalarm mechanicalleg "
     "mechanicalbird gear roller roll spinner screw screwdriver wrench lever retainer arrow reset twist "
     "van1_hand move_1 move_2 move_3 move_4",
     kPlain,
     {{Ratchet, 0, 0.4, 1100, 1}, {Knock, 0.42, 0.1, 240, 0.8}}},
    {"tube forceps trigger mold cap handle rod bow armory2_move carcass stirrup stud opener wire pointer "
     "fasteners pliers arrow2 click_off vending press grate gate safe safe4_up safe4_down oven hatch "
     "hatch3_2 luke trap shootingrange ticketholder armory gasbottle flail roof entrance4_take nozzle "
     "forgedvorn panel4_after panel4_break stove spur",
     kPlain,
     {{Clink, 0, 0.12, 950, 1}, {Knock, 0.01, 0.06, 300, 0.8}}},

    // --- Doors and drawers
    {"open_cell bust1_open bust1_open_1 labyrinth3_move open_gates gardenturtle3_open_after cell "
     "hands3_open_left hands3_open_right",
     kPlain,
     {{Slide, 0, 1, 190, 1}, {Knock, 0.95, 0.25, 120, 0.9}}},
    {"slider cell_up cell_down hobasement4_draw",
     kPlain,
     {{Slide, 0, 0.35, 420, 1}, {Knock, 0.33, 0.12, 190, 0.9}}},
    {"closedoor _close hoflora3_close", kPlain, {{Creak, 0, 0.22, 380, 0.2}, {Knock, 0.22, 0.2, 150, 1}}},
    {"_open open_1 open_after open_mmg opem_mmg open_cap open_hatch open_left open_down open_up "
     "open_king open_bag open_safe door doors open_picture",
     kPlain,
     {{Clink, 0, 0.05, 850, 0.5}, {Creak, 0.08, 0.6, 400, 0.4}, {Knock, 0.7, 0.15, 160, 0.5}}},

    // --- Whatever else is done
    {"_mgenter_sfx hide hide_sfx achievement_hide _skip _change", kSoft, {{Whoosh, 0, 0.4, 650, 1}}},
    {"_take take_object hostorage4_1", kSoft, {{Brush, 0, 0.12, 1200, 0.6}, {Knock, 0.05, 0.05, 480, 1}}},
    {"_drop _put _insert hostorage4_2", kSoft, {{Knock, 0, 0.07, 330, 1}, {Knock, 0.09, 0.05, 420, 0.4}}},
    {"_click _unclick click_menu click_select _guidance click_move", kSoft, {{Knock, 0, 0.06, 420, 1}}},
    {"_xx", kSoft, {{Knock, 0, 0.06, 360, 0.8}, {Creak, 0.05, 0.16, 420, 0.3}}},
    {"", kPlain, {{Knock, 0, 0.1, 290, 1}, {Knock, 0.07, 0.12, 230, 0.6}}},
};

// Where in a name a word ends as a part of that does, but for its number, and how long it is. Zeros: nowhere.
std::pair<std::size_t, std::size_t> Heard(const std::string& name, std::string_view word) {
  // Only the end of a word is checked, not its beginning, which is how "paper" is also heard in
  // "sandpaper". A word that must begin a part of the name carries its own "_": "_on" is not found
  // in "_balloon_". Looking one past the last letter is allowed here, as a string gives a null
  // character there, which is neither "_" nor a digit.
  const auto ends_at = [&name](std::size_t end) { return name[end] == '_' || std::isdigit(name[end]); };
  // The search runs backwards, so the first place that passes is the latest one. In
  // "_cup_cupboard_" the word "cup" is met at 5 first, but a "b" follows; the next try finds it at
  // 1 with "_" behind it, which gives {4, 3}. A failed match at 0 has to stop the loop: 0 - 1
  // would wrap round to npos, and the search would start from the end again for ever.
  std::size_t at = name.rfind(word);
  while (at != name.npos && !ends_at(at + word.size())) at = at == 0 ? name.npos : name.rfind(word, at - 1);
  // Without this, npos plus the length would wrap round to a small number and look like a real
  // place. Zeros can't be mistaken for one, since a word from the table has at least one letter
  // and so ends at 1 or later.
  if (at == name.npos) return {};
  return {at + word.size(), word.size()};
}

// Tries every word of every row, since a later row may hold a word that ends further on. In
// "_paper_box_" "paper" gives {6, 5} and "box" gives {10, 3}: the box wins although its word is
// shorter. The reference stays good after the call, as the table outlives it.
const Made& FindMade(const std::string& name) {
  // The last row is what a name gets when no word fits. It has no words, so the loop below can't
  // choose it, and it has to stay last: a row added after it would become the answer for unknown
  // names.
  const Made* found = std::end(kMade) - 1;
  // Zeros equal what Heard returns for a miss, so a miss never beats them and any real find does.
  std::pair<std::size_t, std::size_t> best{};
  for (const Made& made : kMade) {
    // Splits at blanks of any number. The empty text of the last row yields no word at all, so
    // Heard is never asked for an empty one, which would be found in any name.
    std::istringstream words(made.words);
    for (std::string word; words >> word;) {
      const auto heard = Heard(name, word);
      // Pairs compare by their first number, the end, and by the second, the length, only when the
      // ends are equal. For "_aud_use_sandpaper2_" "paper" gives {18, 5} and "sandpaper" {18, 9},
      // so sandpaper is kept. A word that stands in two rows is a tie, and the strict comparison
      // leaves it to the earlier row: "barrette" sounds like cloth, not like scissors.
      if (heard > best) best = heard, found = &made;
    }
  }
  return *found;
}

// Tells the gestures that play a note from those that make a noise. Play leaves the pitch of the
// first alone and shifts that of the others, so a new gesture that should stay in tune with the
// theme has to be listed here.
bool IsTuned(const Stroke& stroke) {
  // The type is taken from the field itself, so the list and the strokes can be compared even if
  // that type changes.
  constexpr decltype(Stroke::gesture) kTuned[] = {Chime, Shimmer, Piano, Cello, Horn};
  return std::find(std::begin(kTuned), std::end(kTuned), stroke.gesture) != std::end(kTuned);
}

// Each name has its own hand: a little higher or slower than the next, but never out of tune.
Samples Play(const Made& made, const std::string& name, Props& props) {
  // The seed depends on the letters of the name alone, not on the time or on earlier calls, so a
  // name starts its dice at the same number whenever it is made.
  std::uint32_t hand = 1;
  // Each letter is mixed in before the multiplication spreads it, so the order of letters counts
  // as well as which they are. The product wraps round at 32 bits, which is well defined for
  // unsigned numbers. Names begin with "_", code 95, so the first step gives (1 ^ 95) * 16777619 =
  // 1577096186.
  for (const char letter : name) hand = (hand ^ std::uint32_t(letter)) * 16777619;
  // One Foley serves the whole sound: it gathers the strokes and lends them its dice, which must
  // be in place before the first Chance below.
  Foley foley{.dice = Dice(hand)};
  // Drawn once for the sound and not per stroke, so that its strokes keep their proportions. A
  // Chance of 0.5 gives exactly 1, the table as written. Height takes the first draw and pace the
  // second; another draw before them, or a swap, would change how the names sound.
  const double height = 0.9 + 0.2 * foley.Chance(), pace = 0.9 + 0.2 * foley.Chance();
  // A copy on purpose: pitch and start are changed below, and the row must be the same for the
  // next name that uses it.
  for (Stroke stroke : made.strokes) {
    // At a height of 1.05 a knock at 240 goes to 252, while a chime at 880 stays there and still
    // fits the music.
    if (!IsTuned(stroke)) stroke.pitch *= height;
    // Only the start is stretched, not the seconds, so strokes move closer together or further
    // apart but keep their own length. At 0.9 the second knock of "_wrong" comes at 0.108 instead
    // of 0.12, still after the 0.1 of the first. Tuned strokes move too, as this touches rhythm
    // and not pitch.
    stroke.start *= pace;
    // The stroke carries its own gesture, which is called with that same stroke after pitch and
    // start have been set. What it makes is left in foley, as nothing is returned here.
    stroke.gesture(foley, stroke);
  }
  // What still misses something only stirs when it is touched.
  const bool stirs = name.find("_xx_") != std::string::npos || name.ends_with("_idle_");
  // The smaller of the two is taken, so a row that is already kFaint stays at 0.016. In
  // "_xx_door_" the door ends later than "_xx" and gives the sound, but at 0.038 instead of its
  // 0.07. The Foley is given away here and must not be used afterwards.
  return Finish(std::move(foley), stirs ? std::min(made.loudness, kSoft) : made.loudness, props);
}

}  // namespace

// Gives every path a sound: an empty one, or one that ends in "/", leaves only "__", in which no
// word is found, and gets the last row of the table.
Samples MakeEffect(const std::string& path, Props& props) {
  // Without a "/" rfind returns npos, and adding 1 wraps it to 0, so the whole path is the name.
  // The added "_" lets words such as "_open" match at the very beginning, and gives the last word
  // the end that Heard asks for. Nothing else is changed: capitals stay capitals while the table
  // is in small letters, and an ending such as ".x" stays on, so that a word right before the dot
  // doesn't count.
  const std::string name = '_' + path.substr(path.rfind('/') + 1) + '_';
  // The name goes along with the row because Play needs it for the seed and for the "_xx_" and
  // "_idle_" marks, which rely on the "_" added above.
  return Play(FindMade(name), name, props);
}

}  // namespace sounds
