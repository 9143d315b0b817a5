#include "Csb/RoomSelectScene/CSRoomSelectScene.h"
#include "Csb/Common/Game/CSLoading.h"
#include "Csb/Common/Shop/CSCoinCounts.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/Room/RoomService.h"
#include "engine/base/Frame.h"
#include "engine/ui/ListView.h"

using namespace engine;

// The player chooses which room to enter, or which one gets a new item.
bool CSRoomSelectScene::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { notify(onTapBackBtn); });
    addButton("//btn_buy", [] { dispatchEvent(GameEvent::openCoinShop); })->lock();
    auto* cover = make<CSLoading>();
    addChild(cover, topmost);
    // Requests the number of coins, then removes the cover.
    auto* counts = make<CSCoinCounts>(need(getCsb(), "coin_node"), StageId::RoomSelect, cover);
    counts->onCountsKnown = [this] { getButtonWick("//btn_buy")->unlock(); };
    addChild(counts);
    addRooms();
    return true;
}

void CSRoomSelectScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::ownedChanged, [this] { updateListView(); });  // the player may have bought a room
    // Visitors come and go by themselves.
    constexpr float everySecond = 1;
    schedule(this, "visitors", [this](float) { updateVisitorHearts(); }, everySecond);
}

void CSRoomSelectScene::updateVisitorHearts() {
    for (CSRoomSelectListItem* door : _doors) door->updateVisitorHeart();
}

void CSRoomSelectScene::addRooms() {
    constexpr int columns = 3;
    constexpr Size cell{210, 400};
    auto* list = need<ListView>(getCsb(), "ListView");
    auto* grid = make<TableViewWick>();
    grid->centerColumns(columns, cell.width, list->size().width);
    list->append(grid);
    for (const RoomDTO& room : rooms()->getRoomSelectInfoList()) {
        auto* door = makeDoor(room);
        grid->pushBackCell(door, cell);
        _doors.push_back(door);
    }
}

CSRoomSelectListItem* CSRoomSelectScene::makeDoor(const RoomDTO& room) {
    auto* door = make<CSRoomSelectListItem>(/*isDisplayOnly=*/false);
    door->updateViewByDto(room);
    door->onTapRoom = [this](const RoomDTO& tapped) { notify(onTapRoom, tapped); };
    door->onTapExtend = [this](const RoomDTO& tapped) { notify(onTapExtend, tapped); };
    door->onTapLock = [this](const RoomDTO& tapped) { notify(onTapLock, tapped); };
    door->onTapName = [this](const RoomDTO& tapped) { notify(onTapName, tapped); };
    return door;
}

void CSRoomSelectScene::updateListView() {
    for (const RoomDTO& room : rooms()->getRoomSelectInfoList())
        for (CSRoomSelectListItem* door : _doors)
            if (door->getRoom().id == room.id) door->updateViewByDto(room);
}
