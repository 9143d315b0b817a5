#include "Csb/ShopScene/CSShopGachaListStepUpRow.h"
#include "Csb/ShopScene/CSShopGachaListStepUpBonusText.h"
#include "Csb/ShopScene/StepPicture.h"
#include "GameManager.h"
#include "Service/Shop/GachaService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace PWUtils::StringUtil;

// In a step-up gacha, each draw is a step. This row tells how many items one step gives, for how many coins, and what
// it promises.
bool CSShopGachaListStepUpRow::init() {
    BaseCsb::init();
    Node* facts = need(getCsb(), "position_node");
    showStepNumber(need<Sprite>(facts, "shop_step"), _step.step_count);
    auto* drawCount = need<Text>(facts, "Text_02");
    drawCount->setText(std::to_string(_step.gacha_count_at_once));
    Node* timesSign = need(facts, "Text_kai");  // the word "回" (times) follows the count
    timesSign->setX(drawCount->boundingBox().right());
    auto* price = need<Text>(facts, "shop_step_coin/Text_01");
    price->setText(padded(_step.price_of_coin, 2));
    showGuarantee();
    addBonuses();
    dimIfStepIsUsed();
    return true;
}

void CSShopGachaListStepUpRow::dimIfStepIsUsed() {
    constexpr int opacityWhenUsed = 127;
    const auto nextStep = gachas()->getCurrentStep(_step.gacha_id);
    const bool isUsed = nextStep && _step.step_count < nextStep->step_count;
    for (const char* part : {"position_node", "step"}) need(getCsb(), part)->setOpacity(isUsed ? opacityWhenUsed : 255);
    need(getCsb(), "icon_already")->setVisible(isUsed);
}

// "1.5倍" (1.5 times), but "2倍" without a decimal.
static std::string formatRate(float rate) { return replaceWord(format("%.1f倍", rate), ".0倍", "倍"); }

static std::string getGuaranteedFurniture(const StepGachaBaseEntity& step) {
    const bool isOnlyForEvent = step.scope_of_items == 1;
    return isOnlyForEvent ? "ｲﾍﾞﾝﾄ家具" : "家具";
}

// Some steps of the gacha make a promise: either better odds for rare furniture, or a number of rare pieces for
// certain.
void CSShopGachaListStepUpRow::showGuarantee() {
    const bool hasGuarantee = _step.hasBetterOdds() || _step.target_count > 0;
    Node* guarantee = need(getCsb(), "position_node/promise");
    need(getCsb(), "position_node/plain")->setVisible(!hasGuarantee);
    guarantee->setVisible(hasGuarantee);
    if (!hasGuarantee) return;

    // The promise has two parts: what it is about, and beside it, in large letters, by how much the odds are better, or
    // the word "guaranteed".
    const std::string stars = std::to_string(_step.target_rarity + 1);  // rarity 0 has one star
    const std::string furniture = getGuaranteedFurniture(_step);
    constexpr float greatRate = 5;
    if (_step.hasBetterOdds())  // "odds for furniture with 3 stars or more" + "2 times"
        writeGuarantee(stars + "以上" + furniture + "確率", formatRate(_step.gacha_prob_rate),
                       /*isBold=*/_step.gacha_prob_rate >= greatRate);
    else  // "1 piece of furniture with 3 stars" + "guaranteed"
        writeGuarantee(stars + furniture + std::to_string(_step.target_count) + "個", "確定", /*isBold=*/true);
}

// `subject`: what the promise is about. `value`, in large letters beside it: by how much the odds are better, such as
// "2倍" (2 times), or "guaranteed".
void CSShopGachaListStepUpRow::writeGuarantee(const std::string& subject, const std::string& value, bool isBold) {
    constexpr const char* boldFont = "csb/velvetto_UI/res/font/step_tex_2.fnt";
    Node* guarantee = need(getCsb(), "position_node/promise");
    need<Text>(guarantee, "Text_03")->setText(subject);
    auto* valueText = need<BitmapText>(guarantee, "BitmapFontLabel");
    if (isBold) valueText->setFont(boldFont);
    valueText->setText(value);
}

// Lists the gifts that come with this step at the bottom of the row, one below the other. The row grows with them.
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
    for (Node* part : {getCsb(), need(getCsb(), "step")})  // the row and its background
        part->setSize({part->size().width, part->size().height + growth});
    // y counts from the row's lower edge. So what was in the row before moves up by the same height, and the new lines
    // below it have room.
    for (Node* part : {facts, need(getCsb(), "icon_already")}) part->setY(part->position().y + growth);
}
