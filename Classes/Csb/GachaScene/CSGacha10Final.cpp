#include "Csb/GachaScene/CSGacha10Final.h"
#include "Csb/Common/CSMakeOverItem.h"
#include "engine/scene/Action.h"

using namespace engine;

static constexpr Size cell{150, 176};

bool CSGacha10Final::init() {
    BaseCsb::init();
    Node* panel = need(getCsb(), "Panel");
    auto place = places();
    for (std::size_t i = 0; i < _items.size(); ++i) {
        constexpr float scale = 0.85f, interval = 0.07f;
        auto* item = make<CSMakeOverItem>();
        item->setDTO(_items[i]);
        item->setNewVisible(_items[i].isNewItem);
        item->onSelect = [this](const MakeOverItemDTO& thing) { onSelect(thing); };
        item->setPosition(place[i]);
        item->setScale(0);
        float wait = interval * static_cast<float>(i);
        item->run(sequence({delay(wait), scaleTo(0.12f, scale * 1.2f), scaleTo(0.1f, scale)}));
        panel->addChild(item);
    }
    return true;
}

// In rows of up to four around the middle of the panel, as even as they can be.
std::vector<Vec2> CSGacha10Final::places() const {
    Size area = need(getCsb(), "Panel")->size();
    int count = static_cast<int>(_items.size()), rows = (count + 3) / 4;
    std::vector<Vec2> places;
    for (int row = 0; row < rows; ++row) {
        int inRow = count * (row + 1) / rows - count * row / rows;
        for (int i = 0; i < inRow; ++i) {
            float column = static_cast<float>(i) - static_cast<float>(inRow - 1) / 2;
            float line = static_cast<float>(row) - static_cast<float>(rows - 1) / 2;
            places.push_back({area.width / 2 + column * cell.width, area.height / 2 - line * cell.height});
        }
    }
    return places;
}

void CSGacha10Final::show(Ended shown) {
    playAnimation("in", false, [this, shown = std::move(shown)] {
        playAnimation("wait", true);
        shown();
    });
}
