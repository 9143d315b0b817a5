#include "Csb/ARScene/CSARScene.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/Album/ARService.h"

using namespace engine;

static ARService* chosenCharas() { return game()->getARSvc(); }

// Builds the view in which the player chooses up to six characters for an AR photo.
bool CSARScene::init() {
    BaseCsb::init();
    // If the player taps both buttons quickly, leaveOnce() follows only the first tap.
    addButton("//btn_Return", [this] { leaveOnce(onTapBack); });
    addButton("//btn_decision", [this] { leaveOnce(onTapDecide); });  // goes on to the photo
    initListView();
    showChosenCharas();
    return true;
}

void CSARScene::leaveOnce(const std::function<void()>& onLeave) {
    if (!_acceptsTaps) return;
    _acceptsTaps = false;
    onLeave();
}

// Adds a card for each of the six places in a photo. The player can assign a character to each place.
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
        item->onTapRemove = [this, place] { removeChara(place); };  // for the card's button that removes the character
        item->onSelect = [this, place] { onTapPlace(place); };      // lets the player choose a character
        grid->pushBackCell(item, itemSize);
        _cards.push_back(item);
    }
    area->addChild(grid);
}

void CSARScene::onTapPlace(int place) {
    leaveOnce([this, place] { onTapSelect(place); });
}

void CSARScene::showChosenCharas() {
    const ARService::Places& charas = chosenCharas()->getSelectInfoList();
    for (std::size_t place = 0; place < _cards.size(); ++place) _cards[place]->updateViewByDto(charas[place]);
    updateConfirmButton();
    _acceptsTaps = true;  // a tap on a button or card works again
}

// The characters behind the removed one keep their places. Otherwise a second quick tap would remove the next
// character, too.
void CSARScene::removeChara(int place) {
    if (!_acceptsTaps) return;
    chosenCharas()->cancelSelectInfoAtIndex(place);
    _cards[place]->updateViewByDto(/*chara=*/{});
    updateConfirmButton();
}

void CSARScene::updateConfirmButton() { getButtonWick("//btn_decision")->setUnlocked(chosenCharas()->hasSelectInfo()); }
