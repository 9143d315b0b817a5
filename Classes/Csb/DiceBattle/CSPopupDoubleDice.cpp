#include "Csb/DiceBattle/CSPopupDoubleDice.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupDoubleDice::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    need(window, "btn_1")->setVisible(false);
    need<Panel>(window, "ultrafever")->setBackgroundPicture("BG_line_dungeon_2dice.png");
    need<Text>(window, "ultrafever/Text_03")->setText(std::to_string(_owned));
    need<Text>(window, "Text_01")->setText("２倍サイコロを使用しますか？");
    need<Text>(window, "Text_02")->setText("２倍サイコロを使用すると\n同時に２個サイコロを振れます。");
    return true;
}

void CSPopupDoubleDice::addBtnEvent() {
    addButton(0, getCsb(), "//btn_2", [this] { hide(onTapYes); });
    addButton(1, getCsb(), "//btn_close", [this] { hide(onClose); });
}
