#include "Csb/QuizeScene/CSPopupOmikuji.h"
#include "engine/ui/Text.h"

using namespace engine;

// Shows how many tickets or coins the player has won in a quiz or with a fortune slip. The popup stays open during the
// story's last line, and so lets taps through to the story.
bool CSPopupOmikuji::init() {
    BasePopup::init();
    need<Widget>(getCsb(), "collision_BG")->setTouchEnabled(false);
    need(getCsb(), "Goal_popup_BG/ticket")->setVisible(_reward == Reward::Tickets);
    need(getCsb(), "Goal_popup_BG/coin_G")->setVisible(_reward == Reward::Coins);
    need<Text>(getCsb(), "Goal_popup_BG/Text_01")->setText(std::to_string(_amount));
    return true;
}
