#include "Csb/AlbumScene/CSAlbumScene01.h"
#include "Csb/Common/Game/CSPopupRHChangePanel.h"
#include "Utils/MathUtil.h"
#include "engine/ui/ListView.h"

using namespace engine;

static constexpr int columns = 3;

// The player chooses whose page of the album to open.
bool CSAlbumScene01::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { onTapBackBtn(); });
    auto* list = need<ListView>(getCsb(), "ListView");
    for (int chara = 1; chara <= StoryCharaSeqDTO::last; chara += columns)
        list->append(makeRow(chara, list->size().width));
    return true;
}

// Cards for this character and the next two. A tap opens the character's page in the album.
Node* CSAlbumScene01::makeRow(int firstChara, float width) {
    constexpr float height = 220, maxTilt = 2, cardWidth = CSPopupRHChangePanel::cardSize.width;
    const float gap = (width - columns * cardWidth) / (columns + 1);
    const float step = cardWidth + gap;
    auto* row = make<Panel>();
    row->setSize({width, height});
    float x = width / 2 - step;  // of the first of three cards: the second one is in the middle
    const int lastChara = std::min(firstChara + columns - 1, StoryCharaSeqDTO::last);
    for (int chara = firstChara; chara <= lastChara; ++chara) {
        auto* panel = CSPopupRHChangePanel::createStoryCharaPanel(chara);
        panel->setName("card_" + std::to_string(chara));
        panel->setRotation(PWUtils::MathUtil::getRandomReal(-maxTilt, maxTilt));
        panel->setPosition({x, height / 2});
        panel->setOnSelect([this, chara] { onSelectChara(chara); });
        row->addChild(panel);
        x += step;
    }
    return row;
}
