#include "Csb/DungeonSugorokuScene/CSDungeonAreaCutin.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSDungeonAreaCutin::init() {
    BaseCsb::init();
    need<Text>(getCsb(), "dungeon_area/Text_01")->setText(_area);
    gotoStartFrameAndPause("in");
    return true;
}

void CSDungeonAreaCutin::show(std::function<void()> onEnded) {
    playAnimation("in", [this, onEnded = std::move(onEnded)] {
        // Without this, `onEnded` would be deleted before it is called.
        RefPtr<Node> alive = this;
        removeFromParent();
        if (onEnded) onEnded();
    });
}
