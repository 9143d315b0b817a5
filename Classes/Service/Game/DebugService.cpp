#include "Service/Game/DebugService.h"
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "Settings.h"
#include "engine/base/Log.h"
#include "engine/io/Store.h"

namespace store = engine::store;

bool debugAllowed() { return settings().debugMenu && engine::isDebugging(); }

// In the order of DebugService::Switch.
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

// ---- The story for debugging ----

namespace {

struct Look {
    int anim, pose, face;
};

// Each line of the debug story shows the character's next look.
std::vector<Look> looksOfParty(int lineCount, int poseCount) {
    constexpr int animCount = 9, faceCount = 4;
    std::vector<Look> looks;
    for (int line = 0; line < lineCount; ++line)
        looks.push_back({.anim = 1 + line % animCount, .pose = 1 + line % poseCount, .face = 1 + line % faceCount});
    return looks;
}

// The debug story shows how the characters can look, with another look in each line. The characters 1 and 2 appear
// together, then 3 and 4, and so on, so both of a pair need the same number of looks.
std::vector<Look> debugLooksOf(int charaId) {
    switch (charaId) {
    // The characters of the player's party. With each line of the story's dialogue, they show their next animation,
    // pose and face. After the last one comes the first again.
    case 1:
    case 3:
    case 4: return looksOfParty(/*lineCount=*/9, /*poseCount=*/4);
    case 2: return looksOfParty(/*lineCount=*/9, /*poseCount=*/5);
    case 5: return looksOfParty(/*lineCount=*/10, /*poseCount=*/5);  // as many lines as the character 6
    case 6: {
        std::vector<Look> looks = looksOfParty(/*lineCount=*/9, /*poseCount=*/4);
        looks.push_back({.anim = 10, .pose = 0, .face = 1});  // only this character has a tenth animation
        return looks;
    }
    // Characters outside of the party have fewer looks: {animation, pose, face}
    case 7: return {{1, 1, 1}, {3, 2, 2}, {5, 1, 3}, {6, 3, 1}};
    case 8: return {{1, 1, 1}, {3, 2, 2}, {4, 3, 3}, {5, 3, 4}};
    case 9: return {{1, 1, 1}, {3, 2, 2}, {5, 3, 3}, {6, 1, 1}};
    case 10: return {{1, 1, 1}, {3, 2, 2}, {5, 3, 3}, {9, 1, 1}};
    case 11: return {{1, 1, 1}, {9, 2, 2}, {1, 1, 3}};
    case 12: return {{1, 1, 1}, {3, 2, 2}, {9, 1, 3}};
    case 13: return {{1, 1, 1}, {9, 2, 2}, {1, 1, 3}};
    case 14: return {{1, 0, 1}, {5, 0, 2}, {1, 0, 3}};
    case 15: return {{1, 0, 1}, {2, 0, 2}, {1, 0, 3}};
    case 16: return {{1, 0, 0}, {9, 0, 0}, {1, 0, 0}};
    default: return {};
    }
}

struct Figure {
    int charaId;
    Look look;
};

// `talkingChara`: StoryLine::Left or StoryLine::Right.
CommonStoryEntity makeDebugLine(const Figure& left, const Figure& right, int talkingChara) {
    CommonStoryEntity line;
    line.bg_conv_win = 1;  // the speech window
    line.bg_id = 1;
    line.talking_chara = talkingChara;
    line.left_chara_id = left.charaId;
    line.left_clothes = 1;
    line.left_anim = left.look.anim;
    line.left_pose = left.look.pose;
    line.left_face = left.look.face;
    line.right_chara_id = right.charaId;
    line.right_clothes = 1;
    line.right_anim = right.look.anim;
    line.right_pose = right.look.pose;
    line.right_face = right.look.face;
    return line;
}

}  // namespace

// For the debug menu: a story in which all characters, two at a time, show their animations, poses and faces.
void DebugService::loadDebugStoryInfoList() {
    for (int leftId = 1; leftId < StoryCharaSeqDTO::last; leftId += 2) {
        const int rightId = leftId + 1;
        const std::vector<Look> leftLooks = debugLooksOf(leftId), rightLooks = debugLooksOf(rightId);
        for (int talkingChara : {StoryLine::Left, StoryLine::Right})
            for (std::size_t line = 0; line < leftLooks.size(); ++line)  // rightLooks has the same size
                debugStoryInfoList.push_back(
                    makeDebugLine({leftId, leftLooks[line]}, {rightId, rightLooks[line]}, talkingChara));
    }
}
