#include "Csb/ShopScene/CSShopGachaListStepUpRow.h"
#include "Csb/ShopScene/CSShopBonusItemText.h"
#include "GameManager.h"
#include "Service/GachaService.h"
#include "engine/ui/Text.h"
#include <cstdio>

using namespace engine;

std::string CSShopGachaListStepUpRow::promise() const {
    std::string stars = "★" + std::to_string(_step.target_rarity + 1);
    std::string furniture = _step.scope_of_items == 1 ? "イベント家具" : "家具";
    if (_step.target_count > 0) return stars + furniture + std::to_string(_step.target_count) + "個確定！";
    if (_step.gacha_prob_rate <= 1) return "";
    char times[16];
    std::snprintf(times, sizeof times, "%g", std::round(_step.gacha_prob_rate * 10) / 10);
    return stars + "以上の" + furniture + "の確率" + times + "倍！";
}

bool CSShopGachaListStepUpRow::init() {
    constexpr float bonusHeight = 40;
    BaseCsb::init();
    auto* gachas = GameManager::getInstance()->getGachaSvc();
    Node* step = need(getCsb(), "step");
    need<Text>(step, "tab/Text_step")->setText("STEP " + std::to_string(_step.step_count));
    need<Text>(step, "Text_02")->setText(std::to_string(_step.gacha_count_at_once) + "回");
    need<Text>(step, "price/Text_01")->setText(std::to_string(_step.price_of_coin));
    need<Text>(step, "Text_03")->setText(promise());

    auto current = gachas->getCurrentStep(_step.gacha_id);
    bool isDrawn = current && _step.step_count < current->step_count;
    step->setOpacity(isDrawn ? 127 : 255);
    need(getCsb(), "icon_already")->setVisible(isDrawn);

    // What comes on top stands below, and makes the row higher.
    auto bonuses = gachas->getStepGachaBonusItemInfoList(_step.id);
    float extra = bonusHeight * static_cast<float>(bonuses.size()), width = getCsb()->size().width;
    Node* ground = need(step, "BG");
    ground->setSize({ground->size().width, ground->size().height + extra});
    ground->setY(ground->position().y - extra);
    float y = ground->position().y + 12 + extra - bonusHeight / 2;
    for (auto& bonus : bonuses) {
        auto* text = make<CSShopBonusItemText>(bonus, "!!おまけ付!!");
        text->setPosition({width / 2, y});
        step->addChild(text);
        y -= bonusHeight;
    }
    getCsb()->setY(extra);
    getCsb()->setSize({width, getCsb()->size().height + extra});
    return true;
}
