#include "Csb/ARScene/CSARSelectPopup.h"
#include "Csb/ARScene/CSARSelectPopupListItem.h"
#include "Service/Album/ARService.h"

using namespace engine;

static constexpr float cellWidth = 160, upperY = 227, itemHeight = 210;

CSARSelectPopup::CSARSelectPopup(const ARImageDTO& chara)
    : BasePopup("popup_AR.csb"), _entries(ARService::getClothesVariants(chara)) {}

bool CSARSelectPopup::init() {
    BasePopup::init();
    initList();
    addButton("//btn_chara");
    addButton("//btn_shoot");
    updateButton();
    return true;
}

void CSARSelectPopup::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
    registerBtnFuncEnded("//btn_chara", [this] { closeWith(onNext); });
    registerBtnFuncEnded("//btn_shoot", [this] { closeWith(onDecide); });
}

// Each cell holds a pair of entries, one above the other.
void CSARSelectPopup::initList() {
    constexpr int maxPairsInView = 3;
    constexpr float scaleOfSingleEntry = 1.6f;
    Node* area = need(getCsb(), "Goal_popup_BG/ListView");
    const int pairs = countPairs();
    const bool isSingleEntry = _entries.size() == 1;
    const Size cell{cellWidth, isSingleEntry ? itemHeight : upperY + itemHeight};
    _table = make<TableView>();
    _table->setAxis(Axis::Horizontal);
    _table->setBouncing(false);

    // A short list is centred, as its view is only as large as the cells. A longer one scrolls.
    const bool isShort = pairs >= 1 && pairs <= maxPairsInView;
    const Size sizeOfCells{cell.width * static_cast<float>(pairs), cell.height};
    _table->setSize(isShort ? sizeOfCells : area->size());
    if (isSingleEntry) _table->setScale(scaleOfSingleEntry);
    _table->setAnchor(area->anchor());
    _table->setPosition(area->position());
    _table->cellCount = [pairs] { return pairs; };
    _table->cellSize = [cell](int) { return cell; };
    _table->cellAt = [this](int pair) { return makeCell(pair); };
    _table->reload();
    need(getCsb(), "Goal_popup_BG")->addChild(_table);
}

Node* CSARSelectPopup::makeCell(int pair) {
    auto* cell = make<Node>();
    const std::size_t upper = 2 * static_cast<std::size_t>(pair);
    const std::size_t end = std::min(upper + 2, _entries.size());
    const bool isSingleEntry = _entries.size() == 1;  // then the cell has only one row
    for (std::size_t entry = upper; entry < end; ++entry) {
        auto* item = make<CSARSelectPopupListItem>(_entries[entry], [this, entry] { onTapEntry(entry); });
        const bool isInUpperRow = entry == upper && !isSingleEntry;
        item->setY(isInUpperRow ? upperY : 0);
        item->setTag(static_cast<int>(entry));
        item->setSelectedState(entry == _selected);
        cell->addChild(item);
    }
    return cell;
}

// A second tap on the selected entry deselects it.
void CSARSelectPopup::onTapEntry(std::size_t entry) {
    if (_selected == entry)
        _selected.reset();
    else
        _selected = entry;
    showSelection();
    updateButton();
}

void CSARSelectPopup::showSelection() {
    for (int pair = 0; pair < countPairs(); ++pair) {
        Node* cell = _table->cell(pair);
        if (!cell) continue;  // not on the screen
        for (const auto& child : cell->children()) {
            auto* item = static_cast<CSARSelectPopupListItem*>(child.get());
            const auto entry = static_cast<std::size_t>(item->tag());
            item->setSelectedState(entry == _selected);
        }
    }
}

void CSARSelectPopup::updateButton() {
    for (const char* button : {"//btn_chara", "//btn_shoot"}) getButtonWick(button)->setUnlocked(_selected.has_value());
}

void CSARSelectPopup::closeWith(const std::function<void(const ARImageDTO&)>& callback) {
    if (_selected) callback(_entries[*_selected]);
    hide();
}
