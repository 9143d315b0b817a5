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

    // ---- Stories and fortune slips: what the menu hands to the screen that it opens ----
    std::vector<CommonStoryEntity> debugStoryInfoList;
    OmikujiService::OmikujiType omikujiType = OmikujiService::OmikujiType::Great;
    // ---- Events and casino ----
    int eventItemFactor = 1;
    bool firstEventStoryFlag = false, forceNextFever = false;

    // ---- The menu sets and shows these; nothing in the game reads them at present ----
    bool furnitureLockForceReleased = false, furnitureRepeatPurchaseMode = false, zeroTicketPurchaseMode = false;
    bool shopSoldOutCheckMode = false, allFurnitureBuyableMode = false;
    bool noVisitLotteryWait = false, showFurnitureId = false, allClothesReleased = false,
         allAlbumStoryCharaReleased = false;
    int debugQuizCharaId = 0, debugQuizDifficulty = 0, debugQuizId = 0;
    bool isDebugOmikujiStory = false;
    bool clearCapturePhotosOnMigrate = true;
    int albumExtraSaveCount = 0;
    double bossDamageRate = 1, partyDamageRate = 1;
    bool rankingGapLogTestFlag = false, slotAllMissMode = false, slotAllPicturesInOrderMode = false;
    int slotPictureOrderIndex = 0, casinoCharaId = 0;
    bool adstirVideoLoadFailure = false, admobVideoLoadFailure = false, videoButtonEmptyPushMode = false;
    bool autoCacheClear = false, showAllLoginBonusItems = false;

    void clearDebugInfo();  // resets the debug quiz and fortune slip
    bool isDebugStory() const { return !debugStoryInfoList.empty(); }
    bool isDebugQuizStory() const { return debugQuizId != 0 && debugQuizCharaId != 0; }
    // Adds a script in which every character strikes every pose.
    void loadDebugStoryInfoList();
};
