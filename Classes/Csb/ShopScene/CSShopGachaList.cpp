#include "Csb/ShopScene/CSShopGachaList.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/GachaScene/GachaParts.h"
#include "Csb/ShopScene/CSCharaCoinAppeal.h"
#include "Csb/ShopScene/CSPopupShopPercentage.h"
#include "Csb/ShopScene/CSShopBonusItemText.h"
#include "Csb/ShopScene/CSShopGachaListStepUpRow.h"
#include "GameManager.h"
#include "Utils/MasterUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"

using namespace engine;
using Kind = GachaDraw::Kind;

static GachaService* gachas() { return GameManager::getInstance()->getGachaSvc(); }

static void showOdds(Node* asker, const GachaBaseEntity& gacha, std::vector<GachaItemDTO> items) {
    auto* popup = make<CSPopupShopPercentage>(gacha, std::move(items));
    openPopup(asker, popup);
}

bool CSShopGachaList::init() {
    addBanner();
    if (gachas()->haveDailyPCoinGacha(_gacha))
        addDaily();
    else
        addPremiere();
    if (_gacha.has_next_event_factor) addRow(make<CSNextEventFactorAnnouce>(_gacha.next_event_factor_rarity));
    if (gachas()->shouldOpenStepUpGacha(_gacha.id)) addSteps();
    addRow(make<SimpleCsb>("shop_gacha_list3_6.csb"));
    placeRows();
    return true;
}

void CSShopGachaList::addRow(BaseCsb* row) {
    row->setSize(row->getSize());
    addChild(row);
    _rows.push_back(row);
}

void CSShopGachaList::placeRows() {
    float height = 0;
    for (BaseCsb* row : _rows) height += row->size().height;
    setSize({640, height});
    for (BaseCsb* row : _rows) row->setY(height -= row->size().height);
}

// The last day is told by the hour.
static std::string termOf(const GachaBaseEntity& gacha) {
    constexpr long day = 86400;
    long now = PWUtils::TimeUtil::getNow();
    const std::string &from = gacha.unlock_s_date, &until = gacha.unlock_e_date, &hour = gacha.unlock_e_time;
    if (from.empty() && until.empty()) return "";
    bool endsToday = PWUtils::MasterUtil::isUnlockEDateTime(now, until, hour) &&
                     !PWUtils::MasterUtil::isUnlockEDateTime(now + day, until, hour);
    return endsToday ? until + " " + (hour.empty() ? "23:59:59" : hour) + "まで" : from + "〜" + until;
}

void CSShopGachaList::addBanner() {
    auto* banner = make<SimpleCsb>("shop_gacha_list3_2.csb");
    need<Sprite>(banner->getCsb(), "banner")->setPicture("banner_l/" + _gacha.image_path + ".png");
    std::string term = termOf(_gacha);
    need(banner->getCsb(), "term")->setVisible(!term.empty());
    need<Text>(banner->getCsb(), "term/Text_01")->setText(term);
    banner->addButton(0, banner->getCsb(), "btn_Detail",
                      [this] { showOdds(this, _gacha, gachas()->getGachaItemInfoList(_gacha.id)); });
    _appealNode = need(banner->getCsb(), "node_shop_gacha_SD");
    addRow(banner);
}

void CSShopGachaList::addDaily() {
    auto* buttons = make<SimpleCsb>("shop_gacha_list3_3.csb");
    addPart<BtnUseCoinSmall>(buttons, need(buttons->getCsb(), "node_btn_gacha2_1"), _gacha, Kind::Daily);
    addPart<BtnUseCoinSmall>(buttons, need(buttons->getCsb(), "node_btn_gacha2_2"), _gacha, Kind::Single);
    addPart<BtnUseCoinSmall>(buttons, need(buttons->getCsb(), "node_btn_gacha2_3"), _gacha, Kind::Ten);
    addRow(buttons);
    if (!_gacha.coin_10) return;

    auto bonus = gachas()->getGacha10BonusInfo(_gacha.id);
    if (!bonus.empty() && bonus[0].target_count > 0) addRow(make<CSGacha10BonusBalloon>(bonus[0]));
    auto* ten = make<SimpleCsb>("shop_gacha_list3_5.csb");
    need<Text>(ten->getCsb(), "//Text_02")->setText("★" + std::to_string(_gacha.gacha10_rarity + 1) + _gacha.comment);
    addRow(ten);
}

// A gacha to draw from once a day, and what comes with it.
void CSShopGachaList::addPremiere() {
    auto* button = make<SimpleCsb>("shop_gacha_list3_11.csb");
    addPart<BtnUseCoin>(button, need(button->getCsb(), "node_btn_gacha_2"), _gacha, Kind::Daily);
    addRow(button);
    for (auto& item : gachas()->getGachaBonusDTOList(_gacha.id, false)) {
        auto* row = make<SimpleCsb>("shop_gacha_list3_9.csb");
        need(row->getCsb(), "node_bonus")->addChild(make<CSShopBonusItemText>(item));
        addRow(row);
    }
}

void CSShopGachaList::addSteps() {
    auto steps = gachas()->getStepUpGachaBaseInfoList(_gacha.id);
    for (auto& step : steps) addRow(make<CSShopGachaListStepUpRow>(step));
    auto* button = make<SimpleCsb>("shop_gacha_step_4.csb");
    need<Text>(button->getCsb(), "Text_02")
        ->setText("※" + std::to_string(steps.size()) + "ステップ目のガチャを引いた後、このガチャは終了します");
    addPart<BtnUseCoin>(button, need(button->getCsb(), "node_btn_gacha"), _gacha, Kind::Step);
    button->addButton(0, button->getCsb(), "btn_Detail",
                      [this] { showOdds(this, _gacha, gachas()->getStepGachaItemInfoList(_gacha.id)); });
    addRow(button);
}

void CSShopGachaList::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_UPDATE_COIN_COUNT", [this](void*) { updateAppeal(); });
    updateAppeal();
}

void CSShopGachaList::updateAppeal() {
    if (!GameManager::getInstance()->getCoinSvc()->isCoinCountCached()) return;
    bool isLacking = gachas()->canShowCharaAppeal(_gacha);
    if (isLacking == (_appeal != nullptr)) return;
    if (isLacking) {
        _appeal = addPart<CSCharaCoinAppeal>(this, _appealNode, _gacha);
        _appeal->playAnimationIfPossible("in");
    } else {
        auto* appeal = std::exchange(_appeal, nullptr);
        appeal->playAnimationIfPossible("out", false, [appeal] { appeal->removeFromParent(); });
    }
}
