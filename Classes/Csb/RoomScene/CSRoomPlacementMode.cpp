#include "Csb/RoomScene/CSRoomPlacementMode.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr std::size_t itemsPerPage = 5;

// The player furnishes the room from this drawer: each tab has pages of room items, which can be dragged out.
bool CSRoomPlacementMode::init() {
    BaseCsb::init();
    _tab = addPart<CSRoomTab>(this, need(getCsb(), "node/node_room_tab"));
    _tab->onChangeTab = [this](ROOM::TAB) { initPageView(); };

    Node* panel = need(getCsb(), "node/Panel");
    _pages = make<PageRing>();
    _pages->setSize(panel->size());
    _pages->setClaimingTouches(false);  // else a touch could not drag an item out of the page
    _pages->onTurned = [this] { updatePageText(); };
    panel->addChild(_pages);
    addButton("//btn_arrow_L", [this] { turnPage(-1); });
    addButton("//btn_arrow_R", [this] { turnPage(1); });
    return true;
}

// Called when a tab is opened.
void CSRoomPlacementMode::initPageView() {
    _items = _tab->getItems();
    const auto pageCount = static_cast<int>((_items.size() + itemsPerPage - 1) / itemsPerPage);
    _pages->setPages(pageCount, [this](int page) { return createPage(page); });
    for (const char* arrow : {"//btn_arrow_L", "//btn_arrow_R"}) getButton(arrow)->setVisible(pageCount > 1);
    need(getCsb(), "node/empty")->setVisible(pageCount == 0);
    updatePageText();
}

void CSRoomPlacementMode::turnPage(int step) {
    constexpr float secondsToTurn = 0.5f;
    _pages->turnPage(step);
    if (!_isDragEnabled) return;
    setDragEnabled(false);
    scheduleOnce(this, "delayTogglePage", secondsToTurn, [this] { setDragEnabled(true); });
}

void CSRoomPlacementMode::updatePageText() {
    const int pageCount = _pages->getPageCount();
    const std::string text = std::to_string(_pages->getPage() + 1) + "/" + std::to_string(pageCount);
    need<Text>(getCsb(), "node/Text_02")->setText(pageCount > 0 ? text : "");
}

Widget* CSRoomPlacementMode::createPage(int index) {
    constexpr float scale = 0.7f, firstX = 75.9f, distance = 122.8f;
    auto* page = make<Panel>();
    page->setSize(_pages->size());
    const std::size_t first = static_cast<std::size_t>(index) * itemsPerPage;
    const std::size_t end = std::min(first + itemsPerPage, _items.size());
    for (std::size_t i = first; i < end; ++i) {
        auto* cell = make<CSRoomFurniture>();
        cell->setDTO(_items[i]);
        cell->setScale(scale);
        cell->setPosition({firstX + distance * static_cast<float>(i - first), page->size().height / 2});
        cell->onDrag = [this](const MakeOverItemDTO& item, Touch& finger) { dragItemIntoRoom(item, finger); };
        page->addChild(cell);
    }
    return page;
}

// A finger that has been turning the page for a while must not drag out an item.
void CSRoomPlacementMode::dragItemIntoRoom(const MakeOverItemDTO& item, Touch& finger) {
    constexpr int scrollEventsWhenTurning = 20;
    const bool isTurningPage = _pages->getScrollCount() >= scrollEventsWhenTurning;
    if (_isDragEnabled && !isTurningPage) notify(onDragItem, item, finger);
}

std::vector<CSRoomFurniture*> CSRoomPlacementMode::getItemCells(const Node* page) {
    std::vector<CSRoomFurniture*> cells;
    if (!page) return cells;
    for (auto& child : page->children())
        if (auto* cell = dynamic_cast<CSRoomFurniture*>(child.get())) cells.push_back(cell);
    return cells;
}

void CSRoomPlacementMode::setDragEnabled(bool enabled) {
    _isDragEnabled = enabled;
    _pages->setTouchEnabled(enabled && _pages->getPageCount() > 1);
}

// The current page stays open.
void CSRoomPlacementMode::updateItemCells() {
    _items = _tab->getItems();
    for (int page = 0; page < _pages->count(); ++page)
        for (CSRoomFurniture* cell : getItemCells(_pages->item(page)))
            for (const MakeOverItemDTO& item : _items)
                if (item.isTarget(cell->getDTO())) cell->setDTO(item);
}

void CSRoomPlacementMode::setTab(ROOM::TAB tab) {
    _tab->setTab(tab);
    initPageView();
}

// ---- Showing and hiding ----

void CSRoomPlacementMode::showDeployMenu(bool isAnimated) {
    setTab(ROOM::TAB::Furniture);
    _isSlidDown = false;
    if (isAnimated) {
        playAnimation("in_01");
        const Node* openPage = _pages->getPageWidget();
        for (CSRoomFurniture* cell : getItemCells(openPage)) cell->playListInAnimation();
    } else {
        gotoEndFrameAndPause("in_01");
    }
}

void CSRoomPlacementMode::slideDown() {
    if (!_isSlidDown) playAnimation("out_02");
    _isSlidDown = true;
}

void CSRoomPlacementMode::slideUp() {
    if (_isSlidDown) playAnimation("in_02");
    _isSlidDown = false;
}

void CSRoomPlacementMode::slideUpWithMessage() {
    _isSlidDown = false;
    playAnimation("in_03");
}
