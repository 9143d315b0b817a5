#include "Csb/RoomSelectScene/CSPopupRoomSelectLock.h"
#include "engine/ui/Text.h"

using namespace engine;

// Asks whether to unlock a locked room, or to lock an open one. Nobody visits a locked room.
bool CSPopupRoomSelectLock::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* title = need<Text>(window, "Text_01");
    auto* question = need<Text>(window, "Text_02");
    auto* consequence = need<Text>(window, "Text_03");
    if (_isLocked) {
        title->setText("鍵をあける");
        question->setText("お部屋の鍵を開けますか？");
        consequence->setText("※お部屋の鍵をあけるとキャラが\n遊びに来るようになります");
    } else {
        title->setText("鍵をかける");
        question->setText("お部屋に鍵をかけますか？");
        consequence->setText("※お部屋に鍵をかけると今お部屋にいるキャラは\n全員帰り、誰も遊びに来なくなります");
    }
    return true;
}

void CSPopupRoomSelectLock::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
    addButton("//btn_no", [this] { hide(); });
    addButton("//btn_yes", [this] { hide(onTapYes); })->ignoreHastyTaps();
}
