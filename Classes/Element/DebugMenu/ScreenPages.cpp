// The board, the rooms, the shop, the album and the casino.
#include "DataModel/Board/AreaEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/GoalStoryEntity.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "Element/DebugMenu/DebugPages.h"
#include "Element/Sugoroku/SugorokuGrid.h"
#include "GameManager.h"
#include "Scene/Shop/ShopScene.h"
#include "Service/Album/ARService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/DebugService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/ShopService.h"
#include "Utils/StringUtil.h"
#include "engine/platform/System.h"
#include <algorithm>

using namespace engine;
using std::to_string;

static DebugService& debug() { return *game()->getDebugSvc(); }

// ---- Board ----

static void releaseAllGoalStories() {
    auto* table = PlayerDAO<PlayerGoalStoryEntity>::getInstance();
    auto reached = allRows<PlayerGoalStoryEntity>();
    const auto& stories = allRows<GoalStoryEntity>();
    for (const auto& destination : allRows<DestinationEntity>()) {
        int lastPhase = 0;
        for (const auto& story : stories)
            if (story.destination_id == destination.id) lastPhase = story.phase;
        if (lastPhase == 0) continue;  // nothing is told there
        auto row = std::ranges::find(reached, destination.id, &PlayerGoalStoryEntity::destination_id);
        if (row == reached.end()) {
            table->addRecord(PlayerGoalStoryEntity{
                .destination_id = destination.id, .curr_phase = 1, .reached_phase = lastPhase, .max_phase = lastPhase});
        } else {
            row->reached_phase = row->max_phase = lastPhase;
            table->updateData(*row);
        }
    }
}

static void putPartyAtGoal(const DestinationEntity& destination) {
    auto map = loadTileMap(sugoroku()->getTmxFileName(destination.area_id));
    if (!map) return;
    const SugorokuGrid grid(*map, destination.area_id);
    auto goal = grid.getGoalPos(destination.id);
    if (!goal) return;
    const auto& links = grid.square(*goal)->links;
    player().area_id = destination.area_id;
    player().caravan_pos = PWUtils::StringUtil::getStrFromIntPos(*goal);
    if (!links.empty()) player().caravan_direction = static_cast<int>(links.begin()->first);
}

static void setGoalList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (const auto& destination : allRows<DestinationEntity>()) {
        const std::string area = sugoroku()->getAreaName(destination.area_id);
        page.confirm(destination.name, destination.name + "(" + area + ")に移動しますか？\n",
                     [destination] { putPartyAtGoal(destination); });
    }
}

void DebugPages::setSugorokuDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.confirm("全都道府県全ストーリー解放", "全都道府県全ストーリー解放しますか？\n", releaseAllGoalStories);
    page.tap("任意のゴールマスへ移動", [&menu] { setGoalList(menu); });
    page.adjust(
        "デバッグ用の歩数: ", [] { return to_string(DebugService::getSugorokuDebugSteps()); },
        [](int way) { DebugService::setSugorokuDebugSteps(DebugService::getSugorokuDebugSteps() + way); });
}

// ---- Rooms ----

static void buyAndExtendAllRooms() {
    for (const RoomDTO& room : rooms()->getRoomSelectInfoList())
        if (!room.isPurchased) game()->getShopSvc()->purchaseRoom(room).grant();
    for (const RoomDTO& room : rooms()->getRoomSelectInfoList())
        if (PlayerRoomEntity* owned = game()->_playerRoomList.find(room.id)) owned->hasRoomExtended = true;
    game()->savePlayerRoomData();
}

// One of each thing that the player has none of.
static void earnWhatIsMissing() {
    for (const FurnitureDTO& furniture : game()->getFurnitureService()->getFurnitureDtoList())
        if (furniture.ownedCount == 0) game()->getShopSvc()->earn(MakeOverItemType::Furniture, furniture.id);
    for (const MakeOverItemDTO& item : rooms()->getMakeOverItemDTOList())
        if (!item.isPurchased) game()->getShopSvc()->earn(item.type, item.getCommonMakeOverItemEntity().id);
}

// The next start takes them away again.
static void earnInvalidFurniture() {
    for (int id : rooms()->getInvalidFurnitureIds()) game()->getShopSvc()->earn(MakeOverItemType::Furniture, id);
}

void DebugPages::setRoomDebugList(DebugMenu& menu) {
    using enum DebugService::Switch;
    DebugPage& page = *menu.addListPage();
    auto telling = [](void (*work)(), const char* title) {
        return [=] {
            work();
            showMessageBox("処理終了", title);
        };
    };
    page.toggle("次回抽選までのwaitなし: ", debug().noVisitLotteryWait);
    page.toggle(
        "キャラ抽選ダンプ表示（再起動後も有効）: ", [] { return DebugService::isEnabled(VisitPlan); },
        [](bool on) { DebugService::setEnabled(VisitPlan, on); });
    page.tap("配置中家具のキャラ訪問率検証", [&menu] { setTestRoomVisitChara(menu); });
    page.confirm("全部屋購入＆拡張", "全部屋購入＆拡張しますか？", buyAndExtendAllRooms);
    page.confirm("未所持家具の所持数+1", "未所持の全家具の所持数を+1しますか？\n",
                 telling(earnWhatIsMissing, "未所持家具追加"));
    page.tap("イベント効果付き家具所持数操作", [&menu] { setAddEventGimmick(menu); });
    page.tap("ギミック表示確認", [&menu] { setGimmickDemoList(menu); });
    page.tap("ギミックキャラ表示確認", [&menu] { setGimmickCharaDemoList(menu); });
    page.tap("着替えキャラ表示確認", [&menu] { setClothesDemoList(menu); });
    page.toggle("家具ID表示 : ", debug().showFurnitureId);
    page.confirm("無効家具の所持数+1", "無効家具の所持数を+1しますか？", telling(earnInvalidFurniture, "無効家具追加"));
    page.adjust(
        "アルバム保存時に追加保存する枚数: ", [] { return to_string(debug().albumExtraSaveCount); },
        [](int way) { debug().albumExtraSaveCount = std::clamp(debug().albumExtraSaveCount + way * 5, 0, 50); });
}

// ---- Shop ----

static void resetGachaCounts() {
    for (auto [id, history] : game()->_playerGachaHistoryMap.rows()) {
        history.stepGachaCount = history.gacha10Count = 0;
        history.has_purchased_daily_gacha = false;
        game()->_playerGachaHistoryMap.put(history);
    }
}

void DebugPages::setShopDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.toggle("全家具買えるモード : ", debug().allFurnitureBuyableMode);
    page.toggle("購入必要チケット0枚 : ", debug().zeroTicketPurchaseMode);
    page.toggle("家具ロック強制解除 : ", debug().furnitureLockForceReleased);
    page.toggle("家具繰り返し購入モード : ", debug().furnitureRepeatPurchaseMode);
    page.toggle("ショップ完売確認 : ", debug().shopSoldOutCheckMode);
    page.tap("ガチャ検証", [&menu] { setGachaDebugList(menu); });
    page.confirm("ガチャ回数リセット", "ガチャ回数データをリセットしますか？", resetGachaCounts);
    page.tap("ショップ画面へ遷移",
             [&menu] {
                 moveTo(menu, SceneStackInfo(SceneType::Shop, TransitionPW::Type::White, ShopScene::ListType::Gacha));
             })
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
    page.tap("タップでチップ増やす: ", medals, [] { casino()->earnMedal(100'000); });
    page.tap("タップでチップ減らす: ", medals, [] { casino()->earnMedal(-100'000); });
    page.toggle(
        "全絵柄が順番に表示されるモード : ", [] { return debug().slotAllPicturesInOrderMode; },
        [](bool on) {
            debug().slotPictureOrderIndex = 0;
            debug().slotAllPicturesInOrderMode = on;
        });
    page.toggle("全部ハズレになるモード : ", debug().slotAllMissMode);
    static constexpr const char* hosts[] = {"設定なし", "ハルタ", "ナツタ", "クモタ", "フユタ", "ソラタ", "ウミタ"};
    page.tap(
        "カジノキャラid : ", [] { return hosts[debug().casinoCharaId]; },
        [] { debug().casinoCharaId = (debug().casinoCharaId + 1) % static_cast<int>(std::size(hosts)); });
    page.confirm("カジノ画面", "カジノ画面に遷移しますか？",
                 [&menu] { moveTo(menu, SceneStackInfo(SceneType::Casino)); });
}
