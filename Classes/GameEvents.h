#pragma once
#include "engine/base/Events.h"
#include "engine/base/Value.h"
#include <vector>

enum class SceneType;
struct CasinoExchangeItemDTO;
struct GoalStoryInfo;
struct GoalStoryPopupInfo;
struct MakeOverItemDTO;
struct ShopItemDTO;

namespace GameEvent {

using engine::Event, engine::Value;

// ---- The app and its server ----
inline constexpr Event<> backupDone{"EVENT_CUSTOM_ON_DONE_REGULAR_BACKUP"};
inline constexpr Event<bool> failedUpdate{"EVENT_CUSTOM_FAILED_UPDATE"};  // true: the first download of a new player
inline constexpr Event<> finishedUpdate{"EVENT_CUSTOM_FINISHED_UPDATE"};
inline constexpr Event<bool> onGetServerTime{"EVENT_CUSTOM_ON_GET_SERVER_TIME"};  // true: the server is in maintenance
inline constexpr Event<> onPause{"EVENT_CUSTOM_ON_PAUSE"};
inline constexpr Event<bool> onResume{"EVENT_CUSTOM_ON_RESUME"};  // true: the server is in maintenance
inline constexpr Event<> serverOnFailedRequest{"SERVER_ON_FAILED_REQUEST"};
inline constexpr Event<int> showErrorPopup{"EVENT_CUSTOM_SHOW_ERROR_POPUP"};  // the number of the error
inline constexpr Event<float> updateDownloadProgression{"EVENT_CUSTOM_UPDATE_DOWNLOAD_PROGRESSION"};  // in per cent
inline constexpr Event<> updateMenuNewIcon{"EVENT_CUSTOM_UPDATE_MENU_NEW_ICON"};

// ---- The tutorial: each event starts a phase, in which a hand points at the next button ----
inline constexpr Event<> tutorialConfirmMapPrepare{"CONFIRM_MAP_PREPARE"};
inline constexpr Event<> tutorialDecideDest{"DECIDE_DEST"};
inline constexpr Event<> tutorialEarnMoney{"EARN_MONEY"};
inline constexpr Event<> tutorialFinished{"FINISHED"};
inline constexpr Event<> tutorialMoveFurniture{"MOVE_FURNITURE"};
inline constexpr Event<> tutorialMovePhoto{"MOVE_PHOTO"};
inline constexpr Event<int> tutorialMoveToAlbum{"MOVE_TO_ALBUM"};  // the character's id
inline constexpr Event<> tutorialPurchaseFurniture{"PURCHASE_FURNITURE"};
inline constexpr Event<> tutorialRaiseLoveRate{"RAISE_LOVE_RATE"};
inline constexpr Event<> tutorialShop{"SHOP"};
inline constexpr Event<> tutorialShowHand{"SHOW_HAND"};
inline constexpr Event<bool> tutorialShowPopup{"SHOW_POPUP"};  // true: the guide's text for a player who has thrown a 1
inline constexpr Event<> tutorialVisitChara{"VISIT_CHARA"};
inline constexpr Event<> tutorialWalk{"WALK"};

// ---- What the ad networks report ----
inline constexpr Event<> admobVideoOnClosed{"admobVideoOnClosed"};
inline constexpr Event<> admobVideoOnFailedToLoad{"admobVideoOnFailedToLoad"};
inline constexpr Event<> admobVideoOnLeftApplication{"admobVideoOnLeftApplication"};
inline constexpr Event<> admobVideoOnLoaded{"admobVideoOnLoaded"};
inline constexpr Event<> admobVideoOnOpened{"admobVideoOnOpened"};
inline constexpr Event<> admobVideoOnRewarded{"admobVideoOnRewarded"};
inline constexpr Event<> admobVideoOnStarted{"admobVideoOnStarted"};
inline constexpr Event<> adstirVideoOnFailed{"adstirVideoOnFailed"};
inline constexpr Event<> adstirVideoOnFinished{"adstirVideoOnFinished"};
inline constexpr Event<> adstirVideoOnLoad{"adstirVideoOnLoad"};
inline constexpr Event<> adstirVideoOnReward{"adstirVideoOnReward"};
inline constexpr Event<> adstirVideoOnRewardCanceled{"adstirVideoOnRewardCanceled"};
inline constexpr Event<> adstirVideoOnStart{"adstirVideoOnStart"};
inline constexpr Event<> adstirVideoOnStartFailed{"adstirVideoOnStartFailed"};
// The full-screen ad that replaced a video.
inline constexpr Event<> fullScreenInterstitialClosed{"fullScreenInterstitialClosed"};
// A reward that the ad network has confirmed only after its video had ended.
inline constexpr Event<> lateVideoReward{"lateVideoReward"};

// ---- The party has stopped on a square with an effect. The payload is the square's properties ----
inline constexpr Event<Value> startDiceEffect{"EVENT_CUSTOM_START_DICE_EFFECT"};
inline constexpr Event<Value> startDungeonLargeBossEffect{"START_DUNGEON_LARGE_BOSS_EFFECT"};
inline constexpr Event<Value> startDungeonMiddleBossEffect{"START_DUNGEON_MIDDLE_BOSS_EFFECT"};
inline constexpr Event<Value> startEventItemEffect{"EVENT_CUSTOM_START_EVENT_ITEM_EFFECT"};
inline constexpr Event<Value> startEventStartPointEffect{"EVENT_CUSTOM_START_EVENT_START_POINT_EFFECT"};
inline constexpr Event<Value> startGoalEffect{"EVENT_CUSTOM_START_GOAL_EFFECT"};
inline constexpr Event<Value> startLuckyEffect{"EVENT_CUSTOM_START_LUCKY_EFFECT"};
inline constexpr Event<Value> startMysteryEffect{"EVENT_CUSTOM_START_MYSTERY_EFFECT"};
inline constexpr Event<Value> startQuizeEffect{"EVENT_CUSTOM_START_QUIZE_EFFECT"};
inline constexpr Event<Value> startVideoEffect{"EVENT_CUSTOM_START_VIDEO_EFFECT"};

// ---- Events and dungeons ----
inline constexpr Event<> dollTicketsChecked{"EVENT_CUSTOM_VALIDATE_DOLL_TICKET_COUNT"};
inline constexpr Event<SceneType> moveSceneFromEventMap{"EVENT_CUSTOM_MOVE_SCENE_FROM_EVENT_MAP"};
inline constexpr Event<SceneType> moveSceneFromEventMapReward{"EVENT_CUSTOM_MOVE_SCENE_FROM_EVENT_MAP_REWARD"};
inline constexpr Event<> moveToDiceBattleScene{"MOVE_TO_DICE_BATTLE_SCENE"};
inline constexpr Event<int> moveToEventInfo{"EVENT_CUSTOM_MOVE_TO_EVENT_INFO"};  // the id of the EventBaseEntity
inline constexpr Event<> moveToEventMaintenanceScene{"EVENT_CUSTOM_MOVE_TO_EVENT_MAINTENANCE_SCENE"};
inline constexpr Event<Value> onTapEventBanner{"EVENT_CUSTOM_ON_TAP_EVENT_BANNER"};
inline constexpr Event<> rankRewardEarned{"EVENT_CUSTOM_RANK_REWARD_EARNED"};
inline constexpr Event<> showLevelUpPopup{"EVENT_CUSTOM_SHOW_LEVEL_UP_POPUP"};
inline constexpr Event<> showPopupRankingList{"EVENT_CUSTOM_SHOW_POPUP_RANKING_LIST"};
inline constexpr Event<> showPopupRename{"EVENT_CUSTOM_SHOW_POPUP_RENAME"};

// ---- The board ----
inline constexpr Event<> changeMap{"EVENT_CUSTOM_CHANGE_MAP"};
inline constexpr Event<> closePopupRecoverDiceCount{"EVENT_CUSTOM_CLOSE_POPUP_RECOVER_DICE_COUNT"};
inline constexpr Event<> letGoalPopupPhaseProceed{"EVENT_CUSTOM_LET_GOAL_POPUP_PHASE_PROCEED"};
inline constexpr Event<> moveRouletteScene{"EVENT_CUSTOM_MOVE_ROULETTE_SCENE"};
inline constexpr Event<> moveStoryScene{"EVENT_CUSTOM_MOVE_STORY_SCENE"};
inline constexpr Event<std::string> onDecideDest{"EVENT_CUSTOM_ON_DECIDE_DEST"};   // the name of the next destination
inline constexpr Event<std::vector<int>> onDiceStop{"EVENT_CUSTOM_ON_DICE_STOP"};  // the numbers of the dice
inline constexpr Event<> showPopupRecoverDiceCount{"EVENT_CUSTOM_SHOW_POPUP_RECOVER_DICE_COUNT"};
inline constexpr Event<> updateDistanceToGoal{"EVENT_CUSTOM_UPDATE_DISTANCE_TO_GOAL"};

// ---- The casino ----
inline constexpr Event<> onTapBtnTv{"EVENT_CUSTOM_ON_TAP_BTN_TV"};
inline constexpr Event<CasinoExchangeItemDTO> showPopupExchange{"EVENT_CUSTOM_SHOW_POPUP_EXCHANGE"};
inline constexpr Event<MakeOverItemDTO> showPopupItem{"EVENT_CUSTOM_SHOW_POPUP_ITEM"};
inline constexpr Event<CasinoExchangeItemDTO> updateExchangeItem{"EVENT_CUSTOM_UPDATE_EXCHANGE_ITEM"};

// ---- Shop, coins and gifts ----
// The player has more or less money, tickets or the like now. Sent by notifyBalanceChanged().
inline constexpr Event<> ownedChanged{"EVENT_CUSTOM_UPDATE_YEN"};
inline constexpr Event<MakeOverItemDTO> hidePopupShopDesc{"EVENT_CUSTOM_HIDE_POPUP_SHOP_DESC"};
inline constexpr Event<> moveShopScene{"EVENT_CUSTOM_MOVE_SHOP_SCENE"};
inline constexpr Event<MakeOverItemDTO> onDecidePurchaseItem{"EVENT_CUSTOM_ON_DECIDE_PURCHASE_ITEM"};
inline constexpr Event<> openCoinShop{"EVENT_CUSTOM_SHOW_POPUP_PURCHASE_PLUTIUM"};
inline constexpr Event<> openLoginBonus{"EVENT_CUSTOM_MOVE_MOVE_LOGINBONUS_SCENE"};
inline constexpr Event<> showPopupGachaHistory{"EVENT_CUSTOM_SHOW_POPUP_GACHA_HISTORY"};
inline constexpr Event<ShopItemDTO> showPopupShopItem{"EVENT_CUSTOM_SHOW_POPUP_SHOP_ITEM"};
inline constexpr Event<> updateCoinCount{"EVENT_CUSTOM_UPDATE_COIN_COUNT"};
inline constexpr Event<> updateGiftboxUi{"EVENT_CUSTOM_UPDATE_GIFTBOX_UI"};

// ---- Rooms, party and stories ----
inline constexpr Event<> changeSelectedChara{"EVENT_CUSTOM_CHANGE_SELECTED_CHARA"};
inline constexpr Event<bool> charaCameToRoom{"EVENT_CUSTOM_CHARA_CAME_TO_ROOM"};  // true: there are unseen visitors
inline constexpr Event<GoalStoryInfo> moveToAlbumStory{"EVENT_CUSTOM_MOVE_TO_ALBUM_STORY"};
inline constexpr Event<> moveToArScene{"EVENT_CUSTOM_MOVE_TO_AR_SCENE"};
inline constexpr Event<GoalStoryPopupInfo> showPopupStoryList{"EVENT_CUSTOM_SHOW_POPUP_STORY_LIST"};

}  // namespace GameEvent
