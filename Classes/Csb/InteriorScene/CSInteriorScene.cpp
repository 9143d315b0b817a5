#include "Csb/InteriorScene/CSInteriorScene.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/RoomService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/ui/Text.h"

using namespace engine;
using ZutaUtils::DataUtil::getCurrent;

static constexpr int itemsOnPage = 12;

// Shows the furniture, wallpapers and posters that the player owns, with a tab for each kind.
bool CSInteriorScene::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { notify(onTapBackBtn); });
    addButton("//btn_arrow_L", [this] { _pages->turnPage(-1); });
    addButton("//btn_arrow_R", [this] { _pages->turnPage(1); });
    showHowManyOwned();
    addPages();
    _tabs = addPart<CSRoomTab>(this, need(getCsb(), "node_room_tab"));
    _tabs->onChangeTab = [this](ROOM::TAB) { showItems(); };
    showItems();
    return true;
}

void CSInteriorScene::addPages() {
    Node* frame = need(getCsb(), "Panel");
    _pages = make<PageRing>();
    _pages->setSize(frame->size());
    _pages->onTurned = [this] { updatePageText(); };
    frame->addChild(_pages);
}

void CSInteriorScene::showHowManyOwned() {
    auto kinds = rooms()->getUniqueAllMOItemsCount();
    auto* ownedKinds = need<Text>(getCsb(), "Text_01");
    auto* allKinds = need<Text>(getCsb(), "Text_02");
    ownedKinds->setText(std::to_string(kinds.owned));
    allKinds->setText("/" + std::to_string(kinds.all));
}

void CSInteriorScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::ownedChanged, [this] { updateItemCells(); });
}

void CSInteriorScene::showItems() {
    _items = _tabs->getItems();
    const int pageCount = (static_cast<int>(_items.size()) + itemsOnPage - 1) / itemsOnPage;
    _pages->setPages(pageCount, [this](int page) { return createPage(page); });
    for (const char* arrow : {"//btn_arrow_L", "//btn_arrow_R"}) getButton(arrow)->setVisible(pageCount > 1);
    need(getCsb(), "empty")->setVisible(pageCount == 0);
    updatePageText();
}

void CSInteriorScene::updatePageText() {
    const int count = _pages->getPageCount();
    const std::string text = std::to_string(_pages->getPage() + 1) + "/" + std::to_string(count);
    need<Text>(getCsb(), "Text_03")->setText(count > 0 ? text : "");
}

Widget* CSInteriorScene::createPage(int page) {
    constexpr int columns = 3;
    constexpr Size cellSize{180, 170};
    auto* panel = make<Panel>();
    panel->setSize(_pages->size());
    auto* grid = make<TableViewWick>();
    grid->centerColumns(columns, cellSize.width, panel->size().width);
    grid->setAnchor({0, 1});
    grid->setPosition({0, panel->size().height});
    panel->addChild(grid, 0, gridName);

    const std::size_t first = page * itemsOnPage;
    const std::size_t end = std::min(first + itemsOnPage, _items.size());
    for (std::size_t i = first; i < end; ++i) grid->pushBackCell(createCell(_items[i]), cellSize);
    return panel;
}

static void showOwnedItem(CSMakeOverItem* cell, const MakeOverItemDTO& item) {
    cell->setDTO(item);
    cell->setFurnitureListView();  // writes the number of copies
}

CSMakeOverItem* CSInteriorScene::createCell(const MakeOverItemDTO& item) {
    auto* cell = make<CSMakeOverItem>();
    showOwnedItem(cell, item);
    cell->onSelect = [this](const MakeOverItemDTO& tapped) {
        sounds()->playEffect(Sound::tap);
        notify(onSelect, tapped);
    };
    return cell;
}

void CSInteriorScene::updateItemCells() {
    for (MakeOverItemDTO& item : _items) item = getCurrent(item);  // pages that are created later read _items
    for (CSMakeOverItem* cell : getCells()) showOwnedItem(cell, getCurrent(cell->getDTO()));
}

// count() only counts the pages that exist as nodes: the current one and its two neighbours.
std::vector<CSMakeOverItem*> CSInteriorScene::getCells() const {
    std::vector<CSMakeOverItem*> cells;
    for (int page = 0; page < _pages->count(); ++page) {
        const auto* grid = need<TableViewWick>(_pages->item(page), gridName);
        for (CSMakeOverItem* cell : grid->cells<CSMakeOverItem>()) cells.push_back(cell);
    }
    return cells;
}
