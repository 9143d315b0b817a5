#pragma once
#include "DataModel/Story/CommonStoryEntity.h"
#include "Service/Story/OmikujiService.h"
#include "engine/base/Ref.h"
#include <vector>

// Whether debugging is enabled. It guards every debug button and the debug menu, and is false unless both the build's
// settings and the environment ask for it.
bool debugAllowed();

// The debug switches. Those in Switch are stored across restarts; all others last only for this run.
class DebugService : public engine::Ref {
public:
    enum class Switch {
        Fps,
        SugorokuMenu,
        RoomMenu,
        SlotMenu,
        ShopMenu,
        DiceBattleMenu,
        Banner,
        GachaBanner,
        Interstitial,
        SlotInfeed,
        VisitPlan,
        ValidateServerTime
    };
    static bool isEnabled(Switch which);
    static void setEnabled(Switch which, bool enabled);
    static int getSugorokuDebugSteps();  // the steps that the board's debug button moves the party
    static void setSugorokuDebugSteps(int steps);

    // ---- Shop ----
    bool furnitureLockForceReleased = false, furnitureRepeatPurchaseMode = false, zeroTicketPurchaseMode = false;
    bool shopSoldOutCheckMode = false, allFurnitureBuyableMode = false;
    // ---- Rooms and album ----
    bool noVisitLotteryWait = false, showFurnitureId = false, allClothesReleased = false,
         allAlbumStoryCharaReleased = false;
    bool clearCapturePhotosOnMigrate = true;
    int albumExtraSaveCount = 0;
    // ---- Stories, quizzes and fortune slips: the menu's last choice, which it hands to the screen itself ----
    std::vector<CommonStoryEntity> debugStoryInfoList;
    int debugQuizCharaId = 0, debugQuizDifficulty = 0, debugQuizId = 0;
    OmikujiService::OmikujiType omikujiType = OmikujiService::OmikujiType::Great;
    bool isDebugOmikujiStory = false;
    // ---- Events, battles and casino ----
    int eventItemFactor = 1;
    double bossDamageRate = 1, partyDamageRate = 1;
    bool firstEventStoryFlag = false, rankingGapLogTestFlag = false;
    bool forceNextFever = false, slotAllMissMode = false, slotAllPicturesInOrderMode = false;
    int slotPictureOrderIndex = 0, casinoCharaId = 0;
    // ---- Ads and start ----
    bool adstirVideoLoadFailure = false, admobVideoLoadFailure = false, videoButtonEmptyPushMode = false;
    bool autoCacheClear = false, showAllLoginBonusItems = false;

    void clearDebugInfo();  // resets the debug quiz and fortune slip
    bool isDebugStory() const { return !debugStoryInfoList.empty(); }
    bool isDebugQuizStory() const { return debugQuizId != 0 && debugQuizCharaId != 0; }
    // Adds a script in which every character strikes every pose.
    void loadDebugStoryInfoList();
};
