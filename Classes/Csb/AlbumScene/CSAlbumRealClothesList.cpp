#include "Csb/AlbumScene/CSAlbumRealClothesList.h"
#include "Csb/AlbumScene/CSAlbumRealClothes.h"
#include "GameManager.h"
#include "engine/ui/TableView.h"

using namespace engine;

bool CSAlbumRealClothesList::init() {
    BaseCsb::init();
    gotoEndFrameAndPause("out");
    addButton(0, getCsb(), "//btn_close", [this] { close(); });

    _costumes = game()->getAlbumSvc()->getRealClothesList(_chara);
    auto* table = need<TableView>(getCsb(), "BG_menu/ListView");
    table->cellCount = [this] { return static_cast<int>(_costumes.size() + 1) / 2; };
    table->cellSize = [](int) { return Size{300, 200}; };
    table->cellAt = [this](int row) { return makeRow(row); };
    table->reload();
    return true;
}

Node* CSAlbumRealClothesList::makeRow(int row) {
    constexpr float inset = 5;
    auto* cell = make<Node>();
    const std::size_t left = 2 * static_cast<std::size_t>(row);
    for (std::size_t index = left; index < std::min(left + 2, _costumes.size()); ++index) {
        auto* card = make<CSAlbumRealClothes>(_chara, _costumes[index]);
        card->onSelect = [this, index] { onSelectClothes(_costumes[index]); };
        card->setX(index == left ? inset : card->getSize().width - inset);
        cell->addChild(card);
    }
    return cell;
}

void CSAlbumRealClothesList::show() {
    getCsb()->setDeaf(false);
    playAnimation("in");
}

void CSAlbumRealClothesList::close() {
    onTapClose();
    getCsb()->setDeaf(true);
    playAnimation("out");
}
