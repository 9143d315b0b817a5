#include "Csb/ShopScene/CSShopGachaListStepUpRow.h"
#include "Csb/ShopScene/CSShopGachaListStepUpBonusText.h"
#include "Csb/ShopScene/StepPicture.h"
#include "GameManager.h"
#include "Service/Shop/GachaService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace PWUtils::StringUtil;

bool CSShopGachaListStepUpRow::init() {
    constexpr int faded = 127;
    BaseCsb::init();
    Node* facts = need(getCsb(), "position_node");
    showStepNumber(need<Sprite>(facts, "shop_step"), _step.step_count);
    auto* count = need<Text>(facts, "Text_02");
    count->setText(std::to_string(_step.gacha_count_at_once));
    need(facts, "Text_kai")->setX(count->boundingBox().right());
    need<Text>(facts, "shop_step_coin/Text_01")->setText(padded(_step.price_of_coin, 2));
    showPromise();
    addBonuses();

    auto current = gachas()->getCurrentStep(_step.gacha_id);
    bool isDrawn = current && _step.step_count < current->step_count;
    for (Node* part : {facts, need(getCsb(), "step")}) part->setOpacity(isDrawn ? faded : 255);
    need(getCsb(), "icon_already")->setVisible(isDrawn);
    return true;
}

static std::string times(float rate) { return replaceWord(format("%.1f倍", rate), ".0倍", "倍"); }

// Shows what the step guarantees: better odds for a rarity, or a number of items of it. Better odds take precedence.
void CSShopGachaListStepUpRow::showPromise() {
    constexpr float greatRate = 5;
    Node* promise = need(getCsb(), "position_node/promise");
    bool hasOwnOdds = _step.gacha_prob_rate > 1;
    bool isPlain = !hasOwnOdds && _step.target_count <= 0;
    need(getCsb(), "position_node/plain")->setVisible(isPlain);
    if (isPlain) return promise->setVisible(false);

    std::string stars = std::to_string(_step.target_rarity + 1);
    std::string furniture = _step.scope_of_items == 1 ? "ｲﾍﾞﾝﾄ家具" : "家具";
    need<Text>(promise, "Text_03")
        ->setText(hasOwnOdds ? stars + "以上" + furniture + "確率"
                             : stars + furniture + std::to_string(_step.target_count) + "個");
    auto* howMuch = need<BitmapText>(promise, "BitmapFontLabel");
    if (!hasOwnOdds || _step.gacha_prob_rate >= greatRate) howMuch->setFont("csb/velvetto_UI/res/font/step_tex_2.fnt");
    howMuch->setText(hasOwnOdds ? times(_step.gacha_prob_rate) : "確定");
}

// Lists the step's bonuses below the row, which grows to hold them.
void CSShopGachaListStepUpRow::addBonuses() {
    constexpr float lineHeight = 54;
    Node *facts = need(getCsb(), "position_node"), *lines = need(facts, "bonuses");
    float growth = 0;
    for (const BonusItemDTO& bonus : gachas()->getStepGachaBonusItemInfoList(_step.id)) {
        auto* line = make<CSShopGachaListStepUpBonusText>(bonus);
        line->setY(-growth);
        lines->addChild(line);
        growth += lineHeight;
    }
    for (Node* part : {getCsb(), need(getCsb(), "step")})
        part->setSize({part->size().width, part->size().height + growth});
    for (Node* part : {facts, need(getCsb(), "icon_already")}) part->setY(part->position().y + growth);
}
