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

static void showOdds(Node* asker, const GachaBaseEntity& gacha, std::vector<GachaItemDTO> items) {
    auto* popup = make<CSPopupShopPercentage>(gacha, std::move(items));
    openPopup(asker, popup);
}

bool CSShopGachaList::init() {
    bool isPremiere = !gachas()->haveDailyPCoinGacha(_gacha);
    addTerm();
    addBanner();
    if (isPremiere)
        addRow(make<CSPremiereGachaBtn>(_gacha));
    else
        addDraws();
    if (_gacha.has_next_event_factor) addRow(make<CSNextEventFactorAnnouce>(_gacha.next_event_factor_rarity));
    if (gachas()->shouldOpenStepUpGacha(_gacha.id)) addSteps();
    if (isPremiere) addPremiereBonus();
    addRow(make<SimpleCsb>("shop_gacha_list3_6.csb"));
    placeRows();
    return true;
}

void CSShopGachaList::addRow(BaseCsb* row) {
    row->setSize(row->getSize());  // it may have grown with its content
    addChild(row);
    _rows.push_back(row);
}

void CSShopGachaList::placeRows() {
    float height = 0;
    for (BaseCsb* row : _rows) height += row->size().height;
    setSize({640, height});
    for (BaseCsb* row : _rows) row->setY(height -= row->size().height);
}

static std::string termOf(const GachaBaseEntity& gacha) {
    if (gacha.unlock_s_date.empty() && gacha.unlock_e_date.empty()) return "";
    using namespace PWUtils::MasterUtil;
    std::string closing = getClosingText(PWUtils::TimeUtil::getNow(), gacha);
    return closing.empty() ? getCurrentDate(gacha.unlock_s_date) + "〜" + getCurrentDate(gacha.unlock_e_date) : closing;
}

void CSShopGachaList::addTerm() {
    auto* header = make<SimpleCsb>("shop_gacha_list3_1.csb");
    std::string term = termOf(_gacha);
    for (const char* part : {"text_BG", "node_shop_gacha_list_d"})
        need(header->getCsb(), part)->setVisible(!term.empty());
    need<Text>(header->getCsb(), "node_shop_gacha_list_d/Text_01")->setText(term);
    addRow(header);
}

void CSShopGachaList::addBanner() {
    auto* banner = make<CSShopGachaListBanner>(_gacha.image_path);
    banner->onTapDetailBtn = [this] { showOdds(this, _gacha, gachas()->getGachaItemInfoList(_gacha.id)); };
    _appealNode = banner->getCharaAppealNode();
    addRow(banner);
}

void CSShopGachaList::addDraws() {
    auto* row = make<SimpleCsb>("shop_gacha_list3_3.csb");
    addPart<BtnUseCoinSmall>(row, need(row->getCsb(), "node_btn_gacha2_1"), _gacha, Kind::Daily);
    addPart<BtnUseCoinSmall>(row, need(row->getCsb(), "node_btn_gacha2_2"), _gacha, Kind::Single);
    addRow(row);
    if (!gachas()->hasTenDraws(_gacha)) return row->gotoEndFrameAndPause("without_ten");

    addPart<BtnUseCoinSmall>(row, need(row->getCsb(), "node_btn_gacha2_3"), _gacha, Kind::Ten);
    if (auto promise = gachas()->getTenDrawPromise(_gacha.id)) addRow(make<CSGacha10BonusBalloon>(*promise));
    auto* guarantee = make<SimpleCsb>("shop_gacha_list3_5.csb");
    need<Text>(guarantee->getCsb(), "//Text_02")
        ->setText(rarityDigit(_gacha.gacha10_rarity).value_or("１") + _gacha.comment);
    guarantee->playAnimation("01");
    addRow(guarantee);
}

void CSShopGachaList::addSteps() {
    addRow(make<CSShopGachaListStepUp>(gachas()->getStepUpGachaBaseInfoList(_gacha.id)));
    auto* button = make<CSShopGachaListStepUpGachaBtn>(_gacha);
    button->onTapDetailBtn = [this] { showOdds(this, _gacha, gachas()->getStepGachaItemInfoList(_gacha.id)); };
    addRow(button);
}

void CSShopGachaList::addPremiereBonus() {
    auto items = gachas()->getGachaBonusDTOList(_gacha.id, false);
    if (!items.empty()) addRow(make<CSPremiereGachaBonus>(std::move(items)));
}

void CSShopGachaList::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateAppeal(); });
    updateAppeal();
}

void CSShopGachaList::updateAppeal() {
    if (!coins()->isCoinCountCached()) return;
    bool isDue = gachas()->canShowCharaAppeal(_gacha);
    if (isDue && !_appeal) {
        _appeal = addPart<CSCharaCoinAppeal>(this, _appealNode, _gacha);
        _appeal->onLeft = [this] { std::exchange(_appeal, nullptr)->removeFromParent(); };
    } else if (!isDue && _appeal) {
        _appeal->leave();
    }
}
