#include "Csb/RoomSelectScene/CSRoomSelectScene.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/RoomService.h"
#include "engine/ui/ListView.h"

using namespace engine;

static std::vector<RoomDTO> rooms() { return GameManager::getInstance()->getRoomSvc()->getRoomSelectInfoList(); }

bool CSRoomSelectScene::init() {
    BaseCsb::init();
    addButton(BackKey, getCsb(), "//btn_Return", [this] {
        if (auto run = onTapBackBtn) run();
    });
    addButton(BuyKey, getCsb(), "//btn_buy", [] { dispatchEvent("EVENT_CUSTOM_SHOW_POPUP_PURCHASE_PLUTIUM"); })->lock();
    _counts = make<CSCoinCounts>(need(getCsb(), "coin_node"), ServerService::StageId::RoomSelect);
    _counts->onKnown = [this] { getButtonWick(BuyKey)->unlock(); };
    addChild(_counts);
    addRooms();
    return true;
}

void CSRoomSelectScene::addRooms() {
    constexpr Size cell{210, 400};
    auto* list = need<ListView>(getCsb(), "ListView");
    auto* grid = make<TableViewWick>();
    grid->setColumns(3, cell.width, list->size().width);
    list->append(grid);
    // The screen's own functions may be set later.
    auto forward = [this](auto CSRoomSelectScene::*tapped) {
        return [this, tapped](const RoomDTO& room) {
            if (auto run = this->*tapped) run(room);
        };
    };
    for (const RoomDTO& room : rooms()) {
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
    for (const RoomDTO& room : rooms())
        for (CSRoomSelectListItem* door : _rooms)
            if (door->getRoom().id == room.id) door->updateViewByDto(room);
}
