#include "Csb/Common/Game/CSSpEffect.h"
#include "engine/ui/Text.h"
#include <cmath>

using namespace engine;

std::string CSSpEffect::attackText(double bonus) {
    constexpr double rounding = 0.0001;  // 0.07 as a double is slightly more than 7 %
    return "a" + std::to_string(static_cast<int>(std::ceil(bonus * 100 - rounding))) + "%";
}

bool CSSpEffect::init() {
    BaseCsb::init();
    need(getCsb(), "node_atk")->setVisible(_bonus.atkBonusPer > 0);
    need(getCsb(), "node_hp")->setVisible(_bonus.hpBonus > 0);
    if (_bonus.atkBonusPer > 0)
        need<BitmapText>(getCsb(), "node_atk/text_atk")->setText(attackText(_bonus.atkBonusPer));
    if (_bonus.hpBonus > 0)
        need<BitmapText>(getCsb(), "node_hp/text_hp")->setText("h" + std::to_string(_bonus.hpBonus));
    return true;
}

Size CSSpEffect::getTextSize() const {
    Size attack = need(getCsb(), "node_atk/text_atk")->size(), health = need(getCsb(), "node_hp/text_hp")->size();
    return attack.width > health.width ? attack : health;
}
