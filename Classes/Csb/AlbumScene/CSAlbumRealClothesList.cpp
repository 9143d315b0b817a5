#include "Csb/AlbumScene/CSAlbumRealClothesList.h"
#include "Csb/AlbumScene/CSAlbumRealClothes.h"
#include "GameManager.h"
#include "engine/ui/TableView.h"

using namespace engine;

static constexpr Size rowSize{300, 200};

// The costumes for the album's large figure.
bool CSAlbumRealClothesList::init() {
    BaseCsb::init();
    gotoEndFrameAndPause("out");  // closed at first

    _costumes = game()->getAlbumSvc()->getRealClothesList(_chara);
    auto* table = need<TableView>(getCsb(), "BG_menu/ListView");
    table->cellCount = [this] { return static_cast<int>(_costumes.size() + 1) / 2; };  // two in a row
    table->cellSize = [](int) { return rowSize; };
    table->cellAt = [this](int row) { return makeRow(row); };
    shrinkWindowToRows(table->cellCount());
    table->reload();
    addButton("//btn_close", [this] { close(); });
    return true;
}

// If the character has only a few costumes, moves the window's lower edge up to the last row. On the screen, the upper
// edge, the heading and the close button stay where they are.
void CSAlbumRealClothesList::shrinkWindowToRows(int count) {
    Node* window = need(getCsb(), "BG_menu");
    Node* table = need(window, "ListView");
    const float unusedHeight = std::max(0.f, table->size().height - static_cast<float>(count) * rowSize.height);
    window->setY(window->position().y + unusedHeight);  // y is the lower edge
    for (Node* node : {window, table}) node->setSize({node->size().width, node->size().height - unusedHeight});
    for (const char* name : {"heading", "btn_close"}) {
        Node* node = need(window, name);
        node->setY(node->position().y - unusedHeight);  // y counts from the window's lower edge, which has moved up
    }
}

// The table calls this when the row scrolls into view.
Node* CSAlbumRealClothesList::makeRow(int row) {
    constexpr float inset = 5;  // moves the two cards of a row a little towards its middle
    auto* cell = make<Node>();
    const std::size_t left = 2 * static_cast<std::size_t>(row);
    const std::size_t end = std::min(left + 2, _costumes.size());
    for (std::size_t index = left; index < end; ++index) {
        auto* card = make<CSAlbumRealClothes>(_chara, _costumes[index]);
        card->onSelect = [this, index] { onSelectClothes(_costumes[index]); };
        const bool isLeft = index == left;
        card->setX(isLeft ? inset : card->getSize().width - inset);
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
