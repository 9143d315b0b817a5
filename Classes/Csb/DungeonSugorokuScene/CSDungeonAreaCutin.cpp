#include "Csb/DungeonSugorokuScene/CSDungeonAreaCutin.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSDungeonAreaCutin::init() {
    BaseCsb::init();
    need<Text>(getCsb(), "dungeon_area/Text_01")->setText(_area);
    gotoStartFrameAndPause("in");
    return true;
}

// When the party arrives on a floor, the floor's name covers the board for a moment.
void CSDungeonAreaCutin::show(std::function<void()> onEnded) {
    playAnimation("in", [this, onEnded = std::move(onEnded)] {
        // Keeps the node until the end of this call, else `onEnded` would be deleted before it is called.
        RefPtr<Node> alive = this;
        removeFromParent();
        if (onEnded) onEnded();
    });
}
