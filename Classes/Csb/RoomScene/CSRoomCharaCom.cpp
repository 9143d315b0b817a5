#include "Csb/RoomScene/CSRoomCharaCom.h"
#include "engine/ui/Widget.h"

using namespace engine;

// A squirrel says in a speech balloon that nobody visits a player with too little money. At a touch on either of them,
// the room's screen hides both.
bool CSRoomCharaCom::init() {
    BaseCsb::init();
    getCsb()->setVisible(false);  // until show()
    const char *squirrel = "room_chara_mireen_1/collision", *text = "text_ef";
    for (const char* part : {squirrel, text})
        need<Widget>(getCsb(), part)->setTouchFunction([this](Widget*, TouchPhase) { reportTouch(); });
    return true;
}

void CSRoomCharaCom::reportTouch() {
    const auto callback = std::exchange(onTouched, nullptr);
    notify(callback);
}

void CSRoomCharaCom::show() {
    if (getCsb()->isVisible()) return;
    getCsb()->setVisible(true);
    playAnimation("in", [this] { loopAnimation("wait"); });
}

void CSRoomCharaCom::hide() {
    if (getCsb()->isVisible()) playAnimation("out", [this] { getCsb()->setVisible(false); });
}
