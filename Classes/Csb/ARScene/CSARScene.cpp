#include "Csb/ARScene/CSARScene.h"
#include "GameManager.h"
#include "Module/UI/TableViewWick.h"
#include "Service/Album/ARService.h"

using namespace engine;

static ARService* chosenCharas() { return game()->getARSvc(); }

// Before the camera opens, the player chooses up to six characters who will appear in an AR photo.
bool CSARScene::init() {
    BaseCsb::init();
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

// A card for each place in the photo shows the character who will stand there.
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

void CSARScene::showChosenCharas() {
    const ARService::Places& charas = chosenCharas()->getSelectInfoList();
    for (std::size_t place = 0; place < _cards.size(); ++place) _cards[place]->updateViewByDto(charas[place]);
    updateConfirmButton();
    _acceptsTaps = true;
}

// The other characters keep their places: if they moved up, a second quick tap would remove the next one, too.
void CSARScene::removeChara(int place) {
    if (!_acceptsTaps) return;
    chosenCharas()->cancelSelectInfoAtIndex(place);
    _cards[place]->updateViewByDto(/*chara=*/{});
    updateConfirmButton();
}

void CSARScene::updateConfirmButton() { getButtonWick("//btn_decision")->setUnlocked(chosenCharas()->hasSelectInfo()); }
