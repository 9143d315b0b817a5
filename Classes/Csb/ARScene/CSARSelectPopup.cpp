#include "Csb/ARScene/CSARSelectPopup.h"
#include "Csb/ARScene/CSARSelectPopupListItem.h"
#include "Service/Album/ARService.h"

using namespace engine;

static constexpr float cellWidth = 160, upperRowY = 227, itemHeight = 210;

CSARSelectPopup::CSARSelectPopup(const ARImageDTO& chara)
    : BasePopup("popup_AR.csb"), _entries(ARService::getClothesVariants(chara)) {}

// The player chooses a character's clothes for an AR photo, and then adds another character or takes the photo.
bool CSARSelectPopup::init() {
    BasePopup::init();
    initList();
    // addBtnEvent() gives these two buttons their functions when the popup is open.
    addButton("//btn_chara");
    addButton("//btn_shoot");
    updateButton();  // locks both buttons until the player has chosen clothes
    return true;
}

void CSARSelectPopup::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
    registerBtnFuncEnded("//btn_chara", [this] { closeWithSelection(onNext); });
    registerBtnFuncEnded("//btn_shoot", [this] { closeWithSelection(onDecide); });
}

// Lists the clothes in which the character can appear in the photo.
void CSARSelectPopup::initList() {
    constexpr float scaleOfSingleEntry = 1.6f;
    Node* area = need(getCsb(), "Goal_popup_BG/ListView");
    _list = make<TableView>();
    _list->setAxis(Axis::Horizontal);
    _list->setBouncing(false);
    _list->setSize(getListSize(area->size()));
    if (isSingleEntry()) _list->setScale(scaleOfSingleEntry);
    _list->setAnchor(area->anchor());
    _list->setPosition(area->position());
    _list->cellCount = [this] { return countCells(); };
    _list->cellSize = [this](int) { return getCellSize(); };
    _list->cellAt = [this](int index) { return makeCell(index); };
    _list->reload();
    need(getCsb(), "Goal_popup_BG")->addChild(_list);
}

// A short list is only as wide as its cells, and so stands in the middle of the popup.
Size CSARSelectPopup::getListSize(Size maxSize) const {
    constexpr int maxCellsInView = 3;
    const int cells = countCells();
    const bool isShort = cells >= 1 && cells <= maxCellsInView;
    if (!isShort) return maxSize;
    return {getCellSize().width * static_cast<float>(cells), getCellSize().height};
}

Size CSARSelectPopup::getCellSize() const { return {cellWidth, isSingleEntry() ? itemHeight : upperRowY + itemHeight}; }

// The character's clothes stand in two rows: each cell of the table has two entries, one above the other. If there is
// only one entry in all, there is no upper row.
Node* CSARSelectPopup::makeCell(int index) {
    auto* cell = make<Node>();
    constexpr std::size_t entriesPerCell = 2;
    const std::size_t upperEntry = entriesPerCell * static_cast<std::size_t>(index);
    const std::size_t end = std::min(upperEntry + entriesPerCell, _entries.size());
    for (std::size_t entry = upperEntry; entry < end; ++entry) {
        auto* item = make<CSARSelectPopupListItem>(_entries[entry], [this, entry] { onTapEntry(entry); });
        const bool isInUpperRow = entry == upperEntry && !isSingleEntry();
        item->setY(isInUpperRow ? upperRowY : 0);
        item->setTag(static_cast<int>(entry));  // markSelectedEntry() reads the entry from the tag
        item->setSelectedState(entry == _selectedEntry);
        cell->addChild(item);
    }
    return cell;
}

void CSARSelectPopup::onTapEntry(std::size_t entry) {
    if (_selectedEntry == entry)
        _selectedEntry.reset();
    else
        _selectedEntry = entry;
    markSelectedEntry();
    updateButton();
}

void CSARSelectPopup::markSelectedEntry() {
    for (int index = 0; index < countCells(); ++index) {
        Node* cell = _list->cell(index);
        if (!cell) continue;  // the cell is not on the screen; makeCell() will mark its entries
        for (const auto& child : cell->children()) {
            auto* item = static_cast<CSARSelectPopupListItem*>(child.get());
            const auto entry = static_cast<std::size_t>(item->tag());
            item->setSelectedState(entry == _selectedEntry);
        }
    }
}

void CSARSelectPopup::updateButton() {
    for (const char* button : {"//btn_chara", "//btn_shoot"})
        getButtonWick(button)->setUnlocked(_selectedEntry.has_value());
}

void CSARSelectPopup::closeWithSelection(const std::function<void(const ARImageDTO&)>& onSelected) {
    if (_selectedEntry) onSelected(_entries[*_selectedEntry]);
    hide();
}
