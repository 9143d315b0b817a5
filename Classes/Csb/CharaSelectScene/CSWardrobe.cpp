#include "Csb/CharaSelectScene/CSWardrobe.h"
#include "Csb/CharaSelectScene/CSClothesPanel.h"

using namespace engine;

CSWardrobe::CSWardrobe(Size size) {
    setAxis(Axis::Horizontal);
    setBouncing(false);
    setSize(size);
    cellCount = [this] { return static_cast<int>(_clothes.size()); };
    cellSize = [](int) { return Size{236, 411}; };
    cellAt = [this](int index) { return makeCell(index); };
    onTapped = [this](Node*, int index) { wear(index); };
}

void CSWardrobe::open(CharaType chara, int wornId, int dungeon) {
    _chara = chara;
    _worn = wornId;
    _dungeon = dungeon;
    _clothes = GameManager::getInstance()->getAlbumSvc()->getColothesInfoList(chara);
    reload();
    jumpTo(0);
}

Node* CSWardrobe::makeCell(int index) {
    const AlbumClothesInfo& clothes = _clothes[index];
    auto* panel = make<CSClothesPanel>(_chara, clothes);
    panel->setState(!clothes.isOwned      ? CSClothesPanel::State::Unacquired
                    : clothes.id == _worn ? CSClothesPanel::State::Selected
                                          : CSClothesPanel::State::Unselected);
    if (_dungeon) panel->setSpEffect(_dungeon);
    Node* cell = reusableCell();
    if (!cell) cell = make<Node>();
    cell->removeAllChildren();
    cell->addChild(panel);
    return cell;
}

void CSWardrobe::wear(int index) {
    AlbumClothesInfo& clothes = _clothes[index];
    if (!clothes.isOwned || clothes.id == _worn) return;
    _worn = clothes.id;
    clothes.isNew = false;
    GameManager::getInstance()->setPlayerClothesWatched(clothes.id);
    if (onWear) onWear(clothes);
    for (int i = 0; i < static_cast<int>(_clothes.size()); ++i) refresh(i);
}
