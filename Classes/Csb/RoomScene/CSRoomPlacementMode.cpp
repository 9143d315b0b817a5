#include "Csb/RoomScene/CSRoomPlacementMode.h"
#include "GameManager.h"
#include "Service/RoomService.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr std::size_t itemsPerPage = 5;
static RoomService* rooms() { return GameManager::getInstance()->getRoomSvc(); }

// ---- One thing ----

void CSRoomFurniture::setDTO(const MakeOverItemDTO& item) {
    constexpr int ready = 5, used = 105;
    CSMakeOverItem::setDTO(item);
    int count = rooms()->getUnsedCount(item);
    setCount(count);
    _isDragEnabled = count > 0;
    gotoFrameAndPause(_isDragEnabled ? ready : used);
}

void CSRoomFurniture::playListInAnimation() { playAnimation(_isDragEnabled ? "Get_in" : "NotGet_in"); }

void CSRoomFurniture::onTouchEvent(Widget* collision, TouchPhase phase) {
    constexpr float flick = 50;
    if (phase != TouchPhase::Moved || !_isDragEnabled || !onDrag) return;
    Vec2 way = collision->touchLocation() - collision->touchStart();
    // A finger that turns the page does not mean the thing.
    if (way.y > flick && way.y > std::abs(way.x)) onDrag(getDTO());
}

// ---- The drawer ----

bool CSRoomPlacementMode::init() {
    BaseCsb::init();
    _tab = addPart<CSRoomTab>(this, need(getCsb(), "node/node_room_tab"));
    _tab->onChangeTab = [this](ROOM::TAB) { initPageView(); };

    Node* panel = need(getCsb(), "node/Panel");
    _pages = make<PageRing>();
    _pages->setSize(panel->size());
    _pages->setTakingTouches(false);
    _pages->onTurned = [this] { updatePageText(); };
    panel->addChild(_pages);
    addButton(0, getCsb(), "//btn_arrow_L", [this] { _pages->turnPage(-1); });
    addButton(1, getCsb(), "//btn_arrow_R", [this] { _pages->turnPage(1); });
    return true;
}

void CSRoomPlacementMode::initPageView() {
    _items = _tab->getItems();
    auto pages = static_cast<int>((_items.size() + itemsPerPage - 1) / itemsPerPage);
    _pages->setPages(pages, [this](int page) { return createPage(page); });
    for (int arrow : {0, 1}) getButton(arrow)->setVisible(pages > 1);
    need(getCsb(), "node/empty")->setVisible(pages == 0);
    updatePageText();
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
        cell->onDrag = [this](const MakeOverItemDTO& item) {
            if (_isDragEnabled && onDragItem) onDragItem(item);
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

void CSRoomPlacementMode::showDeployMenu(bool isAnimated) {
    _tab->setTab(ROOM::TAB::Furniture);
    initPageView();
    if (!isAnimated) return gotoEndFrameAndPause("in_01");
    playAnimation("in_01");
    for (CSRoomFurniture* cell : getCells(_pages->getPageWidget())) cell->playListInAnimation();
}
