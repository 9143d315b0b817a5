#include "Csb/AlbumScene/CSAlbumRealClothesList.h"
#include "Csb/AlbumScene/CSAlbumRealClothes.h"
#include "GameManager.h"
#include "engine/ui/TableView.h"

using namespace engine;

static constexpr Size rowSize{300, 200};

bool CSAlbumRealClothesList::init() {
    BaseCsb::init();
    gotoEndFrameAndPause("out");

    _costumes = game()->getAlbumSvc()->getRealClothesList(_chara);
    auto* table = need<TableView>(getCsb(), "BG_menu/ListView");
    table->cellCount = [this] { return static_cast<int>(_costumes.size() + 1) / 2; };
    table->cellSize = [](int) { return rowSize; };
    table->cellAt = [this](int row) { return makeRow(row); };
    endBelow(table->cellCount());
    table->reload();
    addButton("//btn_close", [this] { close(); });
    return true;
}

// Whoever has few costumes gets a lower window, which still hangs from the same height.
void CSAlbumRealClothesList::endBelow(int rows) {
    Node *window = need(getCsb(), "BG_menu"), *table = need(window, "ListView");
    const float spare = std::max(0.f, table->size().height - static_cast<float>(rows) * rowSize.height);
    window->setY(window->position().y + spare);
    for (Node* node : {window, table}) node->setSize({node->size().width, node->size().height - spare});
    for (const char* name : {"heading", "btn_close"})
        need(window, name)->setY(need(window, name)->position().y - spare);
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
    getCsb()->setIgnoringTouches(false);
    playAnimation("in");
}

void CSAlbumRealClothesList::close() {
    onTapClose();
    getCsb()->setIgnoringTouches(true);
    playAnimation("out");
}
