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
        RefPtr<Node> alive = this;  // else removeFromParent() would delete this node, and `onEnded` with it
        removeFromParent();
        if (onEnded) onEnded();
    });
}
