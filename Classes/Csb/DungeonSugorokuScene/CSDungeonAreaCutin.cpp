#include "Csb/DungeonSugorokuScene/CSDungeonAreaCutin.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSDungeonAreaCutin::init() {
    BaseCsb::init();
    need<Text>(getCsb(), "dungeon_area/Text_01")->setText(_area);
    gotoStartFrameAndPause("in");
    return true;
}

void CSDungeonAreaCutin::show(std::function<void()> ended) {
    playAnimation("in", false, [this, ended = std::move(ended)] {
        RefPtr<Node> alive = this;  // until `ended` has been called
        removeFromParent();
        if (ended) ended();
    });
}
