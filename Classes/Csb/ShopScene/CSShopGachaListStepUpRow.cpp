#include "Csb/ShopScene/CSShopGachaListStepUpRow.h"
#include "Csb/ShopScene/CSShopBonusItemText.h"
#include "GameManager.h"
#include "Service/GachaService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"
#include <cstdio>

using namespace engine;

// So many things of a rarity, or better odds for them.
void CSShopGachaListStepUpRow::showPromise(Node* promise) {
    if (_step.target_count <= 0 && _step.gacha_prob_rate <= 1) return promise->setVisible(false);
    std::string rarity = std::to_string(_step.target_rarity + 1);
    std::string furniture = _step.scope_of_items == 1 ? "ｲﾍﾞﾝﾄ家具" : "家具";
    auto *what = need<Text>(promise, "Text_03"), *how = need<Text>(promise, "Text_04");
    if (_step.target_count > 0) {
        what->setText(rarity + furniture + std::to_string(_step.target_count) + "個");
        how->setText("確定");
    } else {
        char times[16];
        std::snprintf(times, sizeof times, "%g倍", std::round(_step.gacha_prob_rate * 10) / 10);
        what->setText(rarity + "以上" + furniture + "確率");
        how->setText(times);
    }
    how->setX(what->boundingBox().right() + 8);
}

bool CSShopGachaListStepUpRow::init() {
    constexpr float bonusHeight = 40;
    BaseCsb::init();
    auto* gachas = GameManager::getInstance()->getGachaSvc();
    Node* step = need(getCsb(), "step");
    need<Text>(step, "tab/Text_step")->setText("STEP " + std::to_string(_step.step_count));
    need<Text>(step, "Text_02")->setText(std::to_string(_step.gacha_count_at_once) + "回");
    need<Text>(step, "price/Text_01")->setText(PWUtils::StringUtil::padded(_step.price_of_coin, 2));
    showPromise(need(step, "promise"));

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
