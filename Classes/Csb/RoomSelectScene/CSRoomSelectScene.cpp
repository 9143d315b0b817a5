#include "Csb/RoomSelectScene/CSRoomSelectScene.h"
#include "Csb/Common/Game/CSLoading.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/Room/RoomService.h"
#include "engine/base/Frame.h"
#include "engine/ui/ListView.h"

using namespace engine;

static std::vector<RoomDTO> doors() { return rooms()->getRoomSelectInfoList(); }

bool CSRoomSelectScene::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { notify(onTapBackBtn); });
    addButton("//btn_buy", [] { dispatchEvent(GameEvent::showPopupPurchasePlutium); })->lock();
    auto* cover = make<CSLoading>();
    addChild(cover, topmost);
    _counts = make<CSCoinCounts>(need(getCsb(), "coin_node"), StageId::RoomSelect, cover);
    _counts->onKnown = [this] { getButtonWick("//btn_buy")->unlock(); };
    addChild(_counts);
    addRooms();
    return true;
}

void CSRoomSelectScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateListView(); });  // a room may have been bought
    auto updateVisitors = [this](float) {
        for (CSRoomSelectListItem* door : _rooms) door->updateVisitor();
    };
    schedule(this, "visitors", updateVisitors, 1);
}

void CSRoomSelectScene::addRooms() {
    constexpr Size cell{210, 400};
    auto* list = need<ListView>(getCsb(), "ListView");
    auto* grid = make<TableViewWick>();
    grid->setColumns(3, cell.width, list->size().width);
    list->append(grid);
    // Looks the callback up at the time of the tap, since the owner may set it later.
    auto forward = [this](auto CSRoomSelectScene::* tapped) {
        return [this, tapped](const RoomDTO& room) { notify(this->*tapped, room); };
    };
    for (const RoomDTO& room : doors()) {
        auto* door = make<CSRoomSelectListItem>(false);
        door->updateViewByDto(room);
        door->onTapRoom = forward(&CSRoomSelectScene::onTapRoom);
        door->onTapExtend = forward(&CSRoomSelectScene::onTapExtend);
        door->onTapLock = forward(&CSRoomSelectScene::onTapLock);
        door->onTapName = forward(&CSRoomSelectScene::onTapName);
        grid->pushBackCell(door, cell);
        _rooms.push_back(door);
    }
}

void CSRoomSelectScene::updateListView() {
    _counts->refresh();
    for (const RoomDTO& room : doors())
        for (CSRoomSelectListItem* door : _rooms)
            if (door->getRoom().id == room.id) door->updateViewByDto(room);
}
