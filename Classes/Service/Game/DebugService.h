#pragma once
#include "DataModel/Story/CommonStoryEntity.h"
#include "Service/Story/OmikujiService.h"
#include "engine/base/Ref.h"
#include <vector>

// Both settings.txt and the environment variable GAME_DEBUG have to allow it.
bool debugAllowed();

// The settings of the debug menu. Only those in Switch are stored.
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
    // How many squares a tap on the board's debug button moves the party.
    static int getSugorokuDebugSteps();
    static void setSugorokuDebugSteps(int steps);

    // ---- Stories and fortune slips that the menu opens ----
    std::vector<CommonStoryEntity> debugStoryInfoList;
    OmikujiService::OmikujiType omikujiType = OmikujiService::OmikujiType::Great;
    // ---- Events and casino ----
    int eventItemFactor = 1;
    bool firstEventStoryFlag = false, forceNextFever = false;

    // ---- Settings without effect at present: only the menu itself reads them ----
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

    void clearDebugInfo();  // the debug quiz and fortune slip
    bool isDebugStory() const { return !debugStoryInfoList.empty(); }
    bool isDebugQuizStory() const { return debugQuizId != 0 && debugQuizCharaId != 0; }
    void loadDebugStoryInfoList();
};
