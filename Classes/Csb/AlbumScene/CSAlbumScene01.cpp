#include "Csb/AlbumScene/CSAlbumScene01.h"
#include "Csb/Common/Game/CSPopupRHChangePanel.h"
#include "Utils/MathUtil.h"
#include "engine/ui/ListView.h"

using namespace engine;

static constexpr int columns = 3;

bool CSAlbumScene01::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { onTapBackBtn(); });
    auto* list = need<ListView>(getCsb(), "ListView");
    for (int chara = 1; chara <= StoryCharaSeqDTO::last; chara += columns)
        list->append(makeRow(chara, list->size().width));
    return true;
}

Node* CSAlbumScene01::makeRow(int firstChara, float width) {
    constexpr float height = 220, card = CSPopupRHChangePanel::cardSize.width;
    const float step = card + (width - columns * card) / (columns + 1);
    auto* row = make<Panel>();
    row->setSize({width, height});
    float x = width / 2 - step;
    for (int chara = firstChara; chara < firstChara + columns && chara <= StoryCharaSeqDTO::last; ++chara) {
        auto* panel = CSPopupRHChangePanel::createStoryCharaPanel(chara);
        panel->setName("card_" + std::to_string(chara));
        panel->setRotation(PWUtils::MathUtil::getRandomReal(-2.f, 2.f));
        panel->setPosition({x, height / 2});
        panel->setOnSelect([this, chara] { onSelectChara(chara); });
        row->addChild(panel);
        x += step;
    }
    return row;
}
