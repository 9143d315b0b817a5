#include "Csb/Common/Game/CSSpEffect.h"
#include "engine/ui/Text.h"
#include <cmath>

using namespace engine;

std::string CSSpEffect::formatAttackBonus(double bonus) {
    // Rounded up, but 0.07 is stored as slightly more than 7 %, which must not become 8 %.
    constexpr double tolerance = 0.0001;
    const int percent = static_cast<int>(std::ceil(bonus * 100 - tolerance));
    return "a" + std::to_string(percent) + "%";
}

// Some clothes make the party stronger in a dungeon. This label says by how much.
bool CSSpEffect::init() {
    BaseCsb::init();
    const bool raisesAttack = _bonus.atkBonusPer > 0, raisesHealth = _bonus.hpBonus > 0;
    need(getCsb(), "node_atk")->setVisible(raisesAttack);
    need(getCsb(), "node_hp")->setVisible(raisesHealth);
    // The font draws "a" and "h" as the signs for attack and health.
    if (raisesAttack) need<BitmapText>(getCsb(), "node_atk/text_atk")->setText(formatAttackBonus(_bonus.atkBonusPer));
    if (raisesHealth) need<BitmapText>(getCsb(), "node_hp/text_hp")->setText("h" + std::to_string(_bonus.hpBonus));
    return true;
}

Size CSSpEffect::getTextSize() const {
    const Size attack = need(getCsb(), "node_atk/text_atk")->size();
    const Size health = need(getCsb(), "node_hp/text_hp")->size();
    return attack.width > health.width ? attack : health;
}
