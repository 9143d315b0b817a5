#include "Csb/ARScene/CSARScene.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/Album/ARService.h"

using namespace engine;

static ARService* chosenCharas() { return game()->getARSvc(); }

// Builds the view in which the player chooses up to six characters for an AR photo. One button leads back, the other to
// the photo. If the player taps both quickly, only the first tap counts.
bool CSARScene::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { leaveOnce(onTapBack); });
    addButton("//btn_decision", [this] { leaveOnce(onTapDecide); });
    initListView();
    showPlaces();
    return true;
}

void CSARScene::leaveOnce(const std::function<void()>& onLeave) {
    if (!_acceptsTaps) return;
    _acceptsTaps = false;
    onLeave();
}

// Adds a card for each of the six places that a photo has for characters. A tap on the card leads to the choice of a
// character for the place, and the card's small button empties the place.
void CSARScene::initListView() {
    constexpr Size itemSize{193, 340};
    constexpr float gap = 15.25f;
    Node* area = need(getCsb(), "ListView");
    auto* grid = make<TableViewWick>();
    grid->setSize(area->size());
    grid->setMargin(/*top=*/0, /*bottom=*/0, gap, gap);
    grid->rowMargin = 10;
    grid->columnMargin = gap;
    for (int place = 0; place < ARService::placeCount; ++place) {
        auto* item = make<CSARListItem>();
        item->onTapRemove = [this, place] { removeChara(place); };
        item->onSelect = [this, place] { onTapPlace(place); };
        grid->pushBackCell(item, itemSize);
        _cards.push_back(item);
    }
    area->addChild(grid);
}

void CSARScene::onTapPlace(int place) {
    leaveOnce([this, place] { onTapSelect(place); });
}

void CSARScene::showPlaces() {
    const ARService::Places& charas = chosenCharas()->getSelectInfoList();
    for (std::size_t place = 0; place < _cards.size(); ++place) _cards[place]->updateViewByDto(charas[place]);
    updateDecideButton();
    _acceptsTaps = true;  // taps may leave this view again
}

// The characters behind the removed one do not move up, else a second quick tap would remove the next one.
void CSARScene::removeChara(int place) {
    if (!_acceptsTaps) return;
    chosenCharas()->cancelSelectInfoAtIndex(place);
    _cards[place]->updateViewByDto(/*chara=*/{});
    updateDecideButton();
}

void CSARScene::updateDecideButton() { getButtonWick("//btn_decision")->setUnlocked(chosenCharas()->hasSelectInfo()); }
