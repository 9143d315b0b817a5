#include "Csb/ARScene/CSARSelectPopup.h"
#include "Csb/ARScene/CSARSelectPopupListItem.h"
#include "Service/Album/ARService.h"

using namespace engine;

static constexpr float cellWidth = 160, upperY = 227, itemHeight = 210;

CSARSelectPopup::CSARSelectPopup(const ARImageDTO& who)
    : BasePopup("popup_AR.csb"), _entries(ARService::getInAllClothes(who)) {}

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
    registerBtnFuncEnded("//btn_chara", [this] { answer(onNext); });
    registerBtnFuncEnded("//btn_shoot", [this] { answer(onDecide); });
}

// Up to three pairs are centred; a longer list fills the window and scrolls. A single outfit is shown larger.
void CSARSelectPopup::initList() {
    constexpr int few = 3;
    constexpr float scaleOfOne = 1.6f;
    Node* area = need(getCsb(), "Goal_popup_BG/ListView");
    const int pairs = countPairs();
    const bool isOne = _entries.size() == 1;
    const Size cell{cellWidth, isOne ? itemHeight : upperY + itemHeight};
    _table = make<TableView>();
    _table->setAxis(Axis::Horizontal);
    _table->setBouncing(false);
    _table->setSize(pairs >= 1 && pairs <= few ? Size{cell.width * static_cast<float>(pairs), cell.height}
                                               : area->size());
    if (isOne) _table->setScale(scaleOfOne);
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
    for (std::size_t entry = upper; entry < std::min(upper + 2, _entries.size()); ++entry) {
        auto* item = make<CSARSelectPopupListItem>(_entries[entry], [this, entry] { select(entry); });
        item->setY(entry == upper && _entries.size() > 1 ? upperY : 0);
        item->setTag(static_cast<int>(entry));
        item->setSelectedState(entry == _selected);
        cell->addChild(item);
    }
    return cell;
}

void CSARSelectPopup::select(std::size_t entry) {
    _selected = _selected == entry ? std::nullopt : std::optional(entry);
    for (int pair = 0; pair < countPairs(); ++pair)
        if (Node* cell = _table->cell(pair))
            for (auto& item : cell->children())
                static_cast<CSARSelectPopupListItem*>(item.get())
                    ->setSelectedState(_selected == static_cast<std::size_t>(item->tag()));
    updateButton();
}

void CSARSelectPopup::updateButton() {
    for (const char* button : {"//btn_chara", "//btn_shoot"}) getButtonWick(button)->setUnlocked(_selected.has_value());
}

void CSARSelectPopup::answer(const std::function<void(const ARImageDTO&)>& callback) {
    if (_selected) callback(_entries[*_selected]);
    hide();
}
