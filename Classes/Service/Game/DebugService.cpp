#include "Service/Game/DebugService.h"
#include "Settings.h"
#include "engine/base/Log.h"
#include "engine/io/Store.h"

namespace store = engine::store;

bool debugAllowed() { return settings().debugMenu && engine::isDebugging(); }

// The names under which the switches are stored, in the order of DebugService::Switch.
static constexpr struct {
    const char* key;
    bool isOnByDefault;
} switches[] = {
    {"isFpsDebugEnabled", true},      {"isSugorokuDebugMenuEnabled", true}, {"isRoomDebugMenuEnabled", true},
    {"isSlotDebugMenuEnabled", true}, {"isShopDebugMenuEnabled", true},     {"isDiceBattleMenuEnabled", true},
    {"isBannerEnabled", true},        {"isGachaBannerEnabled", true},       {"isInterstitialEnabled", true},
    {"isSlotInfeedEnabled", true},    {"isDebugVisitPlanEnabled", false},   {"isValidateServerTimeEnabled", true}};
static constexpr const char* stepsKey = "sugorokuDebugSteps";

bool DebugService::isEnabled(Switch which) {
    const auto& entry = switches[static_cast<int>(which)];
    return store::getBool(entry.key, entry.isOnByDefault);
}

void DebugService::setEnabled(Switch which, bool enabled) {
    store::set(switches[static_cast<int>(which)].key, enabled);
}
int DebugService::getSugorokuDebugSteps() { return store::getInt(stepsKey, 1); }
void DebugService::setSugorokuDebugSteps(int steps) { store::set(stepsKey, steps); }

void DebugService::clearDebugInfo() {
    debugQuizId = debugQuizCharaId = debugQuizDifficulty = 0;
    isDebugOmikujiStory = false;
}

namespace {

struct Look {
    int anim, pose, face;
};
struct DebugLine {
    Look left, right;
};

// The looks of the characters in the story for debugging. Each line of the story shows the character with the id in
// this table on the left, and the character with the next id on the right.
const std::vector<std::pair<int, std::vector<DebugLine>>>& getDebugLines() {
    // Each line has two looks, first the left character's: the numbers of an animation, a pose and a face.
    static const std::vector<std::pair<int, std::vector<DebugLine>>> linesByLeftChara{
        {1,
         {{{1, 1, 1}, {1, 1, 1}},
          {{2, 2, 2}, {2, 2, 2}},
          {{3, 3, 3}, {3, 3, 3}},
          {{4, 4, 4}, {4, 4, 4}},
          {{5, 1, 1}, {5, 5, 1}},
          {{6, 2, 2}, {6, 1, 2}},
          {{7, 3, 3}, {7, 2, 3}},
          {{8, 4, 4}, {8, 3, 4}},
          {{9, 1, 1}, {9, 4, 1}}}},
        {3,
         {{{1, 1, 1}, {1, 1, 1}},
          {{2, 2, 2}, {2, 2, 2}},
          {{3, 3, 3}, {3, 3, 3}},
          {{4, 4, 4}, {4, 4, 4}},
          {{5, 1, 1}, {5, 1, 1}},
          {{6, 2, 2}, {6, 2, 2}},
          {{7, 3, 3}, {7, 3, 3}},
          {{8, 4, 4}, {8, 4, 4}},
          {{9, 1, 1}, {9, 1, 1}}}},
        {5,
         {{{1, 1, 1}, {1, 1, 1}},
          {{2, 2, 2}, {2, 2, 2}},
          {{3, 3, 3}, {3, 3, 3}},
          {{4, 4, 4}, {4, 4, 4}},
          {{5, 5, 1}, {5, 1, 1}},
          {{6, 1, 2}, {6, 2, 2}},
          {{7, 2, 3}, {7, 3, 3}},
          {{8, 3, 4}, {8, 4, 4}},
          {{9, 4, 1}, {9, 1, 1}},
          {{1, 5, 2}, {10, 0, 1}}}},
        {7, {{{1, 1, 1}, {1, 1, 1}}, {{3, 2, 2}, {3, 2, 2}}, {{5, 1, 3}, {4, 3, 3}}, {{6, 3, 1}, {5, 3, 4}}}},
        {9, {{{1, 1, 1}, {1, 1, 1}}, {{3, 2, 2}, {3, 2, 2}}, {{5, 3, 3}, {5, 3, 3}}, {{6, 1, 1}, {9, 1, 1}}}},
        {11, {{{1, 1, 1}, {1, 1, 1}}, {{9, 2, 2}, {3, 2, 2}}, {{1, 1, 3}, {9, 1, 3}}}},
        {13, {{{1, 1, 1}, {1, 0, 1}}, {{9, 2, 2}, {5, 0, 2}}, {{1, 1, 3}, {1, 0, 3}}}},
        {15, {{{1, 0, 1}, {1, 0, 0}}, {{2, 0, 2}, {9, 0, 0}}, {{1, 0, 3}, {1, 0, 0}}}},
    };
    return linesByLeftChara;
}

}  // namespace

// Makes a line of the story for debugging, in which two characters have these looks. `talkingChara` tells which of them
// talks: StoryLine::Left or StoryLine::Right.
static CommonStoryEntity makeDebugLine(int leftCharaId, const DebugLine& looks, int talkingChara) {
    CommonStoryEntity line;
    line.bg_conv_win = 1;  // the picture of the speech window
    line.bg_id = 1;        // the picture of the background
    line.left_clothes = 1;
    line.right_clothes = 1;
    line.talking_chara = talkingChara;
    line.left_chara_id = leftCharaId;
    line.right_chara_id = leftCharaId + 1;
    line.left_anim = looks.left.anim;
    line.left_pose = looks.left.pose;
    line.left_face = looks.left.face;
    line.right_anim = looks.right.anim;
    line.right_pose = looks.right.pose;
    line.right_face = looks.right.face;
    return line;
}

// Creates a story for the debug menu, in which every character shows all its animations, poses and faces.
void DebugService::loadDebugStoryInfoList() {
    for (const auto& [leftCharaId, lines] : getDebugLines())
        for (int talkingChara : {StoryLine::Left, StoryLine::Right})
            for (const DebugLine& looks : lines)
                debugStoryInfoList.push_back(makeDebugLine(leftCharaId, looks, talkingChara));
}
