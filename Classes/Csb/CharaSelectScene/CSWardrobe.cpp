#include "Csb/CharaSelectScene/CSWardrobe.h"
#include "Csb/CharaSelectScene/CSClothesPanel.h"

using namespace engine;

static constexpr Size cardSize{236, 411};
static constexpr const char* panelName = "clothes_panel";

CSWardrobe::CSWardrobe(Size size) {
    setAxis(Axis::Horizontal);
    setBouncing(false);
    setSize(size);
    cellCount = [this] { return static_cast<int>(_clothes.size()); };
    cellSize = [](int) { return cardSize; };
    cellAt = [this](int index) { return makeClothesCard(index); };
    onTapped = [this](Node*, int index) { selectClothes(index); };
}

void CSWardrobe::showClothesOf(CharaType chara, int wornId, int dungeonEventId) {
    _chara = chara;
    _wornId = wornId;
    _dungeonEventId = dungeonEventId;  // for the bonus that clothes bring in this event's dungeon; 0: not in a dungeon
    _clothes = game()->getAlbumSvc()->getColothesInfoList(chara);
    setIgnoringTouches(false);  // a closed wardrobe ignores touches
    reload();
}

std::vector<CSClothesPanel*> CSWardrobe::getPanelsInView() const {
    std::vector<CSClothesPanel*> panels;
    for (int index = 0; index < cellCount(); ++index)
        if (auto* panel = find<CSClothesPanel>(cell(index), panelName)) panels.push_back(panel);
    return panels;
}

void CSWardrobe::playInAnimation() {
    for (auto* panel : getPanelsInView()) panel->playInAnimation();
}

void CSWardrobe::alignAndHideCards() {
    setIgnoringTouches(true);
    const int firstCard = static_cast<int>(std::max(offset(), 0.f) / cardSize.width);
    jumpToCell(firstCard);
    for (auto* panel : getPanelsInView()) panel->playOutAnimation();
}

// Called when a card scrolls into view. It shows whether the player owns these clothes, and whether the character wears
// them. In a dungeon, it also says how much stronger they make the party.
Node* CSWardrobe::makeClothesCard(int index) {
    using enum CSClothesPanel::State;
    const AlbumClothesInfo& clothes = _clothes[index];
    auto* panel = make<CSClothesPanel>(_chara, clothes);
    const bool isWorn = clothes.id == _wornId;
    if (!clothes.isOwned)
        panel->setState(Unacquired);
    else
        panel->setState(isWorn ? Selected : Unselected);
    if (_dungeonEventId) panel->setSpEffect(_dungeonEventId);

    Node* cell = reusableCell();
    if (!cell) cell = make<Node>();
    cell->removeAllChildren();
    cell->addChild(panel, /*z=*/0, panelName);
    return cell;
}

void CSWardrobe::selectClothes(int index) {
    AlbumClothesInfo& clothes = _clothes[index];
    const bool isWorn = clothes.id == _wornId;
    if (isWorn || !clothes.isOwned) return;
    _wornId = clothes.id;
    clothes.isNew = false;
    game()->setPlayerClothesWatched(clothes.id);
    notify(onClothesSelected, clothes);                               // dresses the character
    for (int card = 0; card < cellCount(); ++card) refreshRow(card);  // marks the new clothes as selected
}
