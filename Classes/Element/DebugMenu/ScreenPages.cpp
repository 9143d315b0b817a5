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

static void setGoalList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (const auto& destination : allRows<DestinationEntity>()) {
        const std::string area = sugoroku()->getAreaName(destination.area_id);
        page.confirm(destination.name, destination.name + "(" + area + ")に移動しますか？\n",
                     [destination] { Cheats::putPartyAtGoal(destination); });
    }
}

void DebugPages::setSugorokuDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.confirm("全都道府県全ストーリー解放", "全都道府県全ストーリー解放しますか？\n", Cheats::releaseAllGoalStories);
    page.tap("任意のゴールマスへ移動", [&menu] { setGoalList(menu); });
    page.adjust(
        "デバッグ用の歩数: ", [] { return to_string(DebugService::getSugorokuDebugSteps()); },
        [](int direction) { DebugService::setSugorokuDebugSteps(DebugService::getSugorokuDebugSteps() + direction); });
}

// ---- Rooms ----

void DebugPages::setRoomDebugList(DebugMenu& menu) {
    using enum DebugService::Switch;
    DebugPage& page = *menu.addListPage();
    page.toggle("次回抽選までのwaitなし: ", debug().noVisitLotteryWait);
    page.toggle(
        "キャラ抽選ダンプ表示（再起動後も有効）: ", [] { return DebugService::isEnabled(VisitPlan); },
        [](bool on) { DebugService::setEnabled(VisitPlan, on); });
    page.tap("配置中家具のキャラ訪問率検証", [&menu] { setTestRoomVisitChara(menu); });
    page.confirm("全部屋購入＆拡張", "全部屋購入＆拡張しますか？", Cheats::buyAndExtendAllRooms);
    page.confirm("未所持家具の所持数+1", "未所持の全家具の所持数を+1しますか？\n", [] {
        shop()->addAllMakeOverItemIfCountZeroForDebug();
        showMessageBox("処理終了", "未所持家具追加");
    });
    page.tap("イベント効果付き家具所持数操作", [&menu] { setAddEventGimmick(menu); });
    page.tap("ギミック表示確認", [&menu] { setGimmickDemoList(menu); });
    page.tap("ギミックキャラ表示確認", [&menu] { setGimmickCharaDemoList(menu); });
    page.tap("着替えキャラ表示確認", [&menu] { setClothesDemoList(menu); });
    page.toggle("家具ID表示 : ", debug().showFurnitureId);
    page.confirm("無効家具の所持数+1", "無効家具の所持数を+1しますか？", [] {
        shop()->addAllInvalidMakeOverItemForDebug();
        showMessageBox("処理終了", "無効家具追加");
    });
    page.adjust(
        "アルバム保存時に追加保存する枚数: ", [] { return to_string(debug().albumExtraSaveCount); },
        [](int direction) {
            debug().albumExtraSaveCount = std::clamp(debug().albumExtraSaveCount + direction * 5, 0, 50);
        });
}

// ---- Shop ----

void DebugPages::setShopDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.toggle("全家具買えるモード : ", debug().allFurnitureBuyableMode);
    page.toggle("購入必要チケット0枚 : ", debug().zeroTicketPurchaseMode);
    page.toggle("家具ロック強制解除 : ", debug().furnitureLockForceReleased);
    page.toggle("家具繰り返し購入モード : ", debug().furnitureRepeatPurchaseMode);
    page.toggle("ショップ完売確認 : ", debug().shopSoldOutCheckMode);
    page.tap("ガチャ検証", [&menu] { setGachaDebugList(menu); });
    page.confirm("ガチャ回数リセット", "ガチャ回数データをリセットしますか？", Cheats::resetGachaCounts);
    page.tap("ショップ画面へ遷移", [&menu] { moveTo(menu, ShopScene::at(CSShopScene::ListType::Gacha)); })
        ->setTextColor({0, 255, 0});
}

// ---- Album and casino ----

void DebugPages::setAlbumDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.toggle("アルバムストーリーキャラ全開放: ", debug().allAlbumStoryCharaReleased);
    page.confirm("AR選択画面", "AR選択画面に遷移しますか？", [&menu] {
        game()->getARSvc()->initSelectInfoList();
        moveTo(menu, SceneStackInfo(SceneType::AR));
    });
}

void DebugPages::setCasinoDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto medals = [] { return to_string(casino()->playerCasino.medal_count) + "枚"; };
    page.tap("タップでチップ増やす: ", medals, [] { Cheats::addGoods(GoodsCode::medal, 100'000); });
    page.tap("タップでチップ減らす: ", medals, [] { Cheats::addGoods(GoodsCode::medal, -100'000); });
    page.toggle(
        "全絵柄が順番に表示されるモード : ", [] { return debug().slotAllPicturesInOrderMode; },
        [](bool on) {
            debug().slotPictureOrderIndex = 0;
            debug().slotAllPicturesInOrderMode = on;
        });
    page.toggle("全部ハズレになるモード : ", debug().slotAllMissMode);
    auto hostName = [] {
        auto host = rowById<CharaEntity>(debug().casinoCharaId);
        return host ? host->name : "設定なし";
    };
    auto changeHost = [] {
        const int charaCount = static_cast<int>(allRows<CharaEntity>().size());
        debug().casinoCharaId = (debug().casinoCharaId + 1) % (charaCount + 1);  // after the last one, 0: none is set
    };
    page.tap("カジノキャラid : ", hostName, changeHost);
    page.confirm("カジノ画面", "カジノ画面に遷移しますか？",
                 [&menu] { moveTo(menu, SceneStackInfo(SceneType::Casino)); });
}
