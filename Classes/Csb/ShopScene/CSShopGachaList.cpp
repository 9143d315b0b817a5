#include "Csb/ShopScene/CSShopGachaList.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/GachaScene/BtnUseCoinSmall.h"
#include "Csb/GachaScene/CSGacha10BonusBalloon.h"
#include "Csb/GachaScene/CSNextEventFactorAnnouce.h"
#include "Csb/GachaScene/RarityDigit.h"
#include "Csb/ShopScene/CSCharaCoinAppeal.h"
#include "Csb/ShopScene/CSPopupShopPercentage.h"
#include "Csb/ShopScene/CSPremiereGachaBonus.h"
#include "Csb/ShopScene/CSPremiereGachaBtn.h"
#include "Csb/ShopScene/CSShopGachaListBanner.h"
#include "Csb/ShopScene/CSShopGachaListStepUp.h"
#include "Csb/ShopScene/CSShopGachaListStepUpGachaBtn.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/SimpleCsb.h"
#include "Utils/MasterUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"

using namespace engine;
using Kind = GachaDraw::Kind;

static void showOdds(Node* opener, const GachaBaseEntity& gacha, std::vector<GachaItemDTO> items) {
    auto* popup = make<CSPopupShopPercentage>(gacha, std::move(items));
    openPopup(opener, popup);
}

bool CSShopGachaList::init() {
    const bool isPremiere = _gacha.type == GachaType::Premiere;
    addPeriodRow();
    addBannerRow();
    if (isPremiere)
        addRow(make<CSPremiereGachaBtn>(_gacha));  // allows a single draw a day
    else
        addDrawRow();
    // Some of the gacha's furniture will bring a bonus in the next event.
    if (_gacha.has_next_event_factor) addRow(make<CSNextEventFactorAnnouce>(_gacha.next_event_factor_rarity));
    if (gachas()->shouldOpenStepUpGacha(_gacha.id)) addStepRows();
    if (isPremiere) addDailyDrawBonusRow();
    auto* separator = make<SimpleCsb>("shop_gacha_list3_6.csb");
    addRow(separator);
    stackRows();
    return true;
}

void CSShopGachaList::addRow(BaseCsb* row) {
    row->setSize(row->getSize());  // getSize() is that of the row's layout, which may have grown with its content
    addChild(row);
    _rows.push_back(row);
}

void CSShopGachaList::stackRows() {
    constexpr float screenWidth = 640;
    float height = 0;
    for (BaseCsb* row : _rows) height += row->size().height;
    setSize({screenWidth, height});
    float y = height;  // positions count upwards from the bottom
    for (BaseCsb* row : _rows) {
        y -= row->size().height;
        row->setY(y);
    }
}

// Tells the player when the gacha is open, such as "毎週 土・日" (each weekend).
static std::string getPeriodText(const GachaBaseEntity& gacha) {
    using namespace PWUtils::MasterUtil;
    const bool isAlwaysOpen = gacha.unlock_s_date.empty() && gacha.unlock_e_date.empty();
    if (isAlwaysOpen) return "";
    // Says when the gacha closes, if this is today, or on which days of the week it is open. Otherwise, it is empty.
    const std::string scheduleText = getScheduleText(PWUtils::TimeUtil::getNow(), gacha);
    if (!scheduleText.empty()) return scheduleText;
    return formatDate(gacha.unlock_s_date) + "〜" + formatDate(gacha.unlock_e_date);  // or "2024/1/1〜", without an end
}

// The row stays empty for a gacha that is always open.
void CSShopGachaList::addPeriodRow() {
    auto* header = make<SimpleCsb>("shop_gacha_list3_1.csb");
    const std::string period = getPeriodText(_gacha);
    for (const char* part : {"text_BG", "node_shop_gacha_list_d"})
        need(header->getCsb(), part)->setVisible(!period.empty());
    need<Text>(header->getCsb(), "node_shop_gacha_list_d/Text_01")->setText(period);
    addRow(header);
}

void CSShopGachaList::addBannerRow() {
    auto* banner = make<CSShopGachaListBanner>(_gacha.image_path);
    banner->onTapDetailBtn = [this] { showOdds(this, _gacha, gachas()->getGachaItemInfoList(_gacha.id)); };
    _hintNode = banner->getCharaAppealNode();
    addRow(banner);
}

// Once a day, the first button offers a cheaper draw.
void CSShopGachaList::addDrawRow() {
    auto* row = make<SimpleCsb>("shop_gacha_list3_3.csb");
    addPart<BtnUseCoinSmall>(row, need(row->getCsb(), "node_btn_gacha2_1"), _gacha, Kind::Daily);
    addPart<BtnUseCoinSmall>(row, need(row->getCsb(), "node_btn_gacha2_2"), _gacha, Kind::Single);
    addRow(row);
    if (gachas()->hasTenDraws(_gacha))
        addTenDrawsButton(row);
    else
        row->gotoEndFrameAndPause("without_ten");  // centres the other two buttons
}

// The button joins the others in `row`. What ten draws guarantee stands below it, in new rows: a bonus during a
// campaign, and a piece of furniture with a certain number of stars.
void CSShopGachaList::addTenDrawsButton(BaseCsb* row) {
    addPart<BtnUseCoinSmall>(row, need(row->getCsb(), "node_btn_gacha2_3"), _gacha, Kind::Ten);
    const auto guaranteedBonus = gachas()->getGuaranteedTenDrawBonus(_gacha.id);
    if (guaranteedBonus) addRow(make<CSGacha10BonusBalloon>(*guaranteedBonus));

    auto* guaranteedRarity = make<SimpleCsb>("shop_gacha_list3_5.csb");
    const std::string stars = rarityDigit(_gacha.gacha10_rarity).value_or("１");
    // For example "3" and " stars or more are guaranteed for one piece of furniture!", which is `_gacha.comment`.
    need<Text>(guaranteedRarity->getCsb(), "//Text_02")->setText(stars + _gacha.comment);
    guaranteedRarity->playAnimation("01");
    addRow(guaranteedRarity);
}

void CSShopGachaList::addStepRows() {
    addRow(make<CSShopGachaListStepUp>(gachas()->getStepUpGachaBaseInfoList(_gacha.id)));
    auto* button = make<CSShopGachaListStepUpGachaBtn>(_gacha);
    button->onTapDetailBtn = [this] { showOdds(this, _gacha, gachas()->getStepGachaItemInfoList(_gacha.id)); };
    addRow(button);
}

void CSShopGachaList::addDailyDrawBonusRow() {
    auto bonuses = gachas()->getGachaBonusDTOList(_gacha.id, /*isTen=*/false);
    if (!bonuses.empty()) addRow(make<CSPremiereGachaBonus>(std::move(bonuses)));
}

void CSShopGachaList::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateMissingCoinsHint(); });
    updateMissingCoinsHint();
}

// When the player lacks only a few coins for a draw, a character sometimes appears beside the gacha and says so.
void CSShopGachaList::updateMissingCoinsHint() {
    if (!coins()->isCoinCountCached()) return;
    // True only at every n-th call, so the character leaves again at the next update.
    const bool isHintDue = gachas()->canShowCharaAppeal(_gacha);
    if (isHintDue && !_hint) addMissingCoinsHint();
    if (!isHintDue && _hint) _hint->leave();
}

void CSShopGachaList::addMissingCoinsHint() {
    _hint = addPart<CSCharaCoinAppeal>(this, _hintNode, _gacha);
    _hint->onLeft = [this] {
        _hint->removeFromParent();
        _hint = nullptr;
    };
}
