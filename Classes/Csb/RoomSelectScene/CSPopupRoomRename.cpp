#include "Csb/RoomSelectScene/CSPopupRoomRename.h"
#include "engine/ui/Text.h"

using namespace engine;

// The popup in which players change their own name also serves for the name of a room.
bool CSPopupRoomRename::init() {
    constexpr int maxLength = 6;
    CSPopupRename::init();
    auto* title = need<Text>(getCsb(), "Goal_popup_BG/Text_02");
    auto* rule = need<Text>(getCsb(), "Goal_popup_BG/Text");
    title->setText("お部屋名変更");
    rule->setText("入力できる名前は最大6文字です");
    setMaxLength(maxLength);
    return true;
}
