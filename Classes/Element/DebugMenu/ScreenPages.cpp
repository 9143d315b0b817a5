// Debug pages for the board, the rooms, the shop, the album and the casino.
#include "Csb/ShopScene/CSShopScene.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Rows.h"
#include "Element/DebugMenu/DebugPages.h"
#include "GameManager.h"
#include "Scene/Shop/ShopScene.h"
#include "SceneStackInfo.h"
#include "Service/Album/ARService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/Cheats.h"
#include "Service/Game/DebugService.h"
#include "Service/Shop/ShopService.h"
#include "engine/platform/System.h"
#include <algorithm>

using namespace engine;
using std::to_string;

// ---- Board ----

// A tap on a town puts the party there at once.
static void setGoalList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (const auto& destination : allRows<DestinationEntity>()) {
        const std::string area = sugoroku()->getAreaName(destination.area_id);
        page.addConfirmedAction(destination.name, destination.name + "(" + area + ")に移動しますか？\n",
                                [destination] { Cheats::putPartyAtGoal(destination); });
    }
}

// デバッグ用の歩数: how far a tap on the board's debug button moves the party.
void DebugPages::setSugorokuDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addConfirmedAction("全都道府県全ストーリー解放", "全都道府県全ストーリー解放しますか？\n",
                            Cheats::releaseAllGoalStories);
    page.addAction("任意のゴールマスへ移動", [&menu] { setGoalList(menu); });
    page.addNumber(
        "デバッグ用の歩数: ", [] { return to_string(DebugService::getSugorokuDebugSteps()); },
        [](int direction) { DebugService::setSugorokuDebugSteps(DebugService::getSugorokuDebugSteps() + direction); });
}

// ---- Rooms ----

// For testing the player's rooms, which they furnish, and where characters visit them. In names, a "gimmick" is a piece
// of furniture. The game ignores the settings that are "not in use yet": the menu only remembers them.
void DebugPages::setRoomDebugList(DebugMenu& menu) {
    using enum DebugService::Switch;
    DebugPage& page = *menu.addListPage();
    page.addSwitch("次回抽選までのwaitなし: ", debug().noVisitLotteryWait);  // visits without a pause; not in use yet
    // Lists who was drawn to visit the player; not in use yet.
    page.addSwitch(
        "キャラ抽選ダンプ表示（再起動後も有効）: ", [] { return DebugService::isEnabled(VisitPlan); },
        [](bool on) { DebugService::setEnabled(VisitPlan, on); });
    // Simulates who would visit the present furniture, and how often.
    page.addAction("配置中家具のキャラ訪問率検証", [&menu] { setTestRoomVisitChara(menu); });
    page.addConfirmedAction("全部屋購入＆拡張", "全部屋購入＆拡張しますか？", Cheats::buyAndExtendAllRooms);
    page.addConfirmedAction("未所持家具の所持数+1", "未所持の全家具の所持数を+1しますか？\n", [] {
        shop()->addAllMakeOverItemIfCountZeroForDebug();  // one of each item that the player lacks
        showMessageBox("処理終了", "未所持家具追加");
    });
    // Gives the player furniture that helps in an event.
    page.addAction("イベント効果付き家具所持数操作", [&menu] { setAddEventGimmick(menu); });
    // Shows how all furniture, all visitors, and all clothes look.
    page.addAction("ギミック表示確認", [&menu] { setGimmickDemoList(menu); });
    page.addAction("ギミックキャラ表示確認", [&menu] { setGimmickCharaDemoList(menu); });
    page.addAction("着替えキャラ表示確認", [&menu] { setClothesDemoList(menu); });
    page.addSwitch("家具ID表示 : ", debug().showFurnitureId);  // shows the ids of furniture; not in use yet
    page.addConfirmedAction("無効家具の所持数+1", "無効家具の所持数を+1しますか？", [] {
        shop()->addAllInvalidMakeOverItemForDebug();  // only furniture: one of each kind that was withdrawn
        showMessageBox("処理終了", "無効家具追加");
    });
    // How many more copies of each photo the album gets; not in use yet.
    page.addNumber(
        "アルバム保存時に追加保存する枚数: ", [] { return to_string(debug().albumExtraSaveCount); },
        [](int direction) {
            constexpr int step = 5, maxPhotos = 50;
            int& photos = debug().albumExtraSaveCount;
            photos = std::clamp(photos + direction * step, 0, maxPhotos);
        });
}

// ---- Shop ----

void DebugPages::setShopDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addSwitch("全家具買えるモード : ", debug().allFurnitureBuyableMode);
    page.addSwitch("購入必要チケット0枚 : ", debug().zeroTicketPurchaseMode);
    page.addSwitch("家具ロック強制解除 : ", debug().furnitureLockForceReleased);
    page.addSwitch("家具繰り返し購入モード : ", debug().furnitureRepeatPurchaseMode);
    page.addSwitch("ショップ完売確認 : ", debug().shopSoldOutCheckMode);
    page.addAction("ガチャ検証", [&menu] { setGachaDebugList(menu); });
    page.addConfirmedAction("ガチャ回数リセット", "ガチャ回数データをリセットしますか？", Cheats::resetGachaCounts);
    page.addAction("ショップ画面へ遷移", [&menu] { moveTo(menu, ShopScene::at(CSShopScene::ListType::Gacha)); })
        ->setTextColor({0, 255, 0});
}

// ---- Album and casino ----

// For the album, and for the screen on which the player takes photos with the game's characters in them ("AR").
void DebugPages::setAlbumDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addSwitch("アルバムストーリーキャラ全開放: ", debug().allAlbumStoryCharaReleased);
    page.addConfirmedAction("AR選択画面", "AR選択画面に遷移しますか？", [&menu] {
        game()->getARSvc()->initSelectInfoList();  // forgets the characters of the previous photo
        moveTo(menu, SceneStackInfo(SceneType::AR));
    });
}

// Each tap chooses the next of the game's characters for the casino. The menu only remembers this choice: the casino
// does not show a character yet.
static void addCasinoChara(DebugPage& page) {
    auto name = [] {
        auto chara = rowById<CharaEntity>(debug().casinoCharaId);
        return chara ? chara->name : "設定なし";
    };
    page.addAction("カジノキャラid : ", name, [] {
        const int charaCount = static_cast<int>(allRows<CharaEntity>().size());
        debug().casinoCharaId = (debug().casinoCharaId + 1) % (charaCount + 1);  // 0: none
    });
}

void DebugPages::setCasinoDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto medals = [] { return to_string(casino()->playerCasino.medal_count) + "枚"; };
    page.addAction("タップでチップ増やす: ", medals, [] { Cheats::addGoods(GoodsCode::medal, 100'000); });
    page.addAction("タップでチップ減らす: ", medals, [] { Cheats::addGoods(GoodsCode::medal, -100'000); });
    page.addSwitch(
        "全絵柄が順番に表示されるモード : ", [] { return debug().slotAllPicturesInOrderMode; },
        [](bool on) {
            debug().slotAllPicturesInOrderMode = on;
            debug().slotPictureOrderIndex = 0;
        });
    page.addSwitch("全部ハズレになるモード : ", debug().slotAllMissMode);
    addCasinoChara(page);
    page.addConfirmedAction("カジノ画面", "カジノ画面に遷移しますか？",
                            [&menu] { moveTo(menu, SceneStackInfo(SceneType::Casino)); });
}
