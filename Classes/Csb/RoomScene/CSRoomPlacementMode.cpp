#include "Csb/RoomScene/CSRoomPlacementMode.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr std::size_t itemsPerPage = 5;

bool CSRoomPlacementMode::init() {
    BaseCsb::init();
    _tab = addPart<CSRoomTab>(this, need(getCsb(), "node/node_room_tab"));
    _tab->onChangeTab = [this](ROOM::TAB) { initPageView(); };

    Node* panel = need(getCsb(), "node/Panel");
    _pages = make<PageRing>();
    _pages->setSize(panel->size());
    _pages->setClaimingTouches(false);
    _pages->onTurned = [this] { updatePageText(); };
    panel->addChild(_pages);
    addButton("//btn_arrow_L", [this] { turnPage(-1); });
    addButton("//btn_arrow_R", [this] { turnPage(1); });
    return true;
}

void CSRoomPlacementMode::initPageView() {
    _items = _tab->getItems();
    auto pages = static_cast<int>((_items.size() + itemsPerPage - 1) / itemsPerPage);
    _pages->setPages(pages, [this](int page) { return createPage(page); });
    for (const char* arrow : {"//btn_arrow_L", "//btn_arrow_R"}) getButton(arrow)->setVisible(pages > 1);
    need(getCsb(), "node/empty")->setVisible(pages == 0);
    updatePageText();
}

// Items cannot be dragged out while the page turns.
void CSRoomPlacementMode::turnPage(int way) {
    constexpr float turning = 0.5f;
    _pages->turnPage(way);
    if (!_isDragEnabled) return;
    setDragEnabled(false);
    scheduleOnce(this, "delayTogglePage", turning, [this] { setDragEnabled(true); });
}

void CSRoomPlacementMode::updatePageText() {
    int count = _pages->getPageCount();
    need<Text>(getCsb(), "node/Text_02")
        ->setText(count ? std::to_string(_pages->getPage() + 1) + "/" + std::to_string(count) : "");
}

Widget* CSRoomPlacementMode::createPage(int index) {
    constexpr float scale = 0.7f, firstX = 75.9f, distance = 122.8f;
    auto* page = make<Panel>();
    page->setSize(_pages->size());
    std::size_t first = static_cast<std::size_t>(index) * itemsPerPage;
    for (std::size_t i = first; i < std::min(first + itemsPerPage, _items.size()); ++i) {
        auto* cell = make<CSRoomFurniture>();
        cell->setDTO(_items[i]);
        cell->setScale(scale);
        cell->setPosition({firstX + distance * static_cast<float>(i - first), page->size().height / 2});
        cell->onDrag = [this](const MakeOverItemDTO& item, Vec2 finger) {
            // After a long scroll the finger is turning pages, not dragging an item.
            constexpr int longScroll = 20;
            if (_isDragEnabled && _pages->getScrollCount() < longScroll && onDragItem) onDragItem(item, finger);
        };
        page->addChild(cell);
    }
    return page;
}

std::vector<CSRoomFurniture*> CSRoomPlacementMode::getCells(const Node* page) {
    std::vector<CSRoomFurniture*> cells;
    if (page)
        for (auto& child : page->children())
            if (auto* cell = dynamic_cast<CSRoomFurniture*>(child.get())) cells.push_back(cell);
    return cells;
}

void CSRoomPlacementMode::setDragEnabled(bool enabled) {
    _isDragEnabled = enabled;
    _pages->setTouchEnabled(enabled && _pages->getPageCount() > 1);
}

void CSRoomPlacementMode::updateItems() {
    _items = _tab->getItems();
    for (int page = 0; page < _pages->count(); ++page)
        for (CSRoomFurniture* cell : getCells(_pages->item(page)))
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
    if (!isAnimated) return gotoEndFrameAndPause("in_01");
    playAnimation("in_01");
    for (CSRoomFurniture* cell : getCells(_pages->getPageWidget())) cell->playListInAnimation();
}

void CSRoomPlacementMode::slideDown() {
    if (!std::exchange(_isSlidDown, true)) playAnimation("out_02");
}

void CSRoomPlacementMode::slideUp() {
    if (std::exchange(_isSlidDown, false)) playAnimation("in_02");
}

void CSRoomPlacementMode::slideUpWithMessage() {
    _isSlidDown = false;
    playAnimation("in_03");
}
