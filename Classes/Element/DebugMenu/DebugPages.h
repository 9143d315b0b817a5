#pragma once
#include "Element/DebugMenu/DebugMenu.h"

struct GachaBaseEntity;
struct SceneStackInfo;

// Each function opens a page of the debug menu. Changes are stored at once.
namespace DebugPages {

void setTopMenu(DebugMenu& menu);

// ---- The player ----
void setPlayerInfoTopMenu(DebugMenu& menu);
void setPlayerEventInfoList(DebugMenu& menu);
void setPlayerCharaLoveRateUpdateList(DebugMenu& menu);
void setPlayerCharaTripLevelUpdateList(DebugMenu& menu);
void setLoginBonusDebugList(DebugMenu& menu);
void setDiceDebugList(DebugMenu& menu);
void setItemDebugList(DebugMenu& menu);
void setVideoAdDebugList(DebugMenu& menu);
void setGiftBoxDebugList(DebugMenu& menu);

// ---- Screens and their rules ----
void setSugorokuDebugList(DebugMenu& menu);
void setRoomDebugList(DebugMenu& menu);
void setTestRoomVisitChara(DebugMenu& menu);
void setShopDebugList(DebugMenu& menu);
void setGachaDebugList(DebugMenu& menu);
void setGachaDebugDetailList(DebugMenu& menu, const GachaBaseEntity& gacha);
void setAlbumDebugList(DebugMenu& menu);
void setEventDebugList(DebugMenu& menu);
void setAddEventGimmick(DebugMenu& menu);
void setCasinoDebugList(DebugMenu& menu);

// ---- Stories: a tap plays one ----
void setCharaStoryList(DebugMenu& menu);
void setGoalStoryList(DebugMenu& menu);
void setQuizStoryList(DebugMenu& menu);
void setCollaboStoryList(DebugMenu& menu);
void setLimitedStoryList(DebugMenu& menu);
void setOmikujiStoryList(DebugMenu& menu);
void setEventStoryList(DebugMenu& menu);
void playCharaAnimConfirmStory(DebugMenu& menu);
void playCharaMovieConfirmStory(DebugMenu& menu);

// ---- Master data ----
void setMasterCheckList(DebugMenu& menu);
void setGimmickDemoList(DebugMenu& menu);
void setGimmickCharaDemoList(DebugMenu& menu);
void setClothesDemoList(DebugMenu& menu);

// ---- Server, display, and the player's data as a whole ----
void setApiList(DebugMenu& menu);
void setDebugViewList(DebugMenu& menu);
void setDebugMigrateList(DebugMenu& menu);
void setMigrateList(DebugMenu& menu);

// ---- Shared helpers ----
void moveTo(DebugMenu& menu, const SceneStackInfo& entry);
void restartGame(DebugMenu& menu);

}  // namespace DebugPages
