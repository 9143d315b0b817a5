#include "Csb/SlotScene/SlotPopups.h"
#include "Csb/CasinoScene/CSBtnTV.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Service/CasinoService.h"
#include "Service/CommonService.h"
#include "Utils/ZutaUtils.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"
#include <cstdio>

using namespace engine;

static CasinoService* casino() { return GameManager::getInstance()->getCasinoSvc(); }

// ---- Ultra fever ----

bool CSPopupUltraFever::init() {
    BasePopup::init();
    int tickets = casino()->getUltraFeverTicketCount();
    const CasinoParamEntity& param = casino()->getCasinoParam();
    auto* window = need(getCsb(), "Goal_popup_BG");
    need<Text>(window, "ultrafever/Text_03")->setText(std::to_string(tickets));
    char factor[16];
    std::snprintf(factor, sizeof factor, "%.1f", static_cast<double>(param.ultra_fever_factor));
    need<Text>(window, "Text_02")
        ->setText("ウルトラフィーバー中は\n獲得するチップ数が" + std::string(factor) + "倍になります。");
    need<Sprite>(window, "ultrafever/item")->setPicture(ZutaUtils::ItemUtil::getItemImagePath("UFT"));
    need<Text>(window, "Text_01")->setText(param.ultra_fever_ticket_lack_text);
    for (const char* name : {"Text_02", "btn_2"}) need(window, name)->setVisible(tickets > 0);
    for (const char* name : {"Text_01", "btn_1"}) need(window, name)->setVisible(tickets == 0);
    return true;
}

void CSPopupUltraFever::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
    addButton(1, getCsb(), "//btn_1", [] { dispatchEvent("EVENT_CUSTOM_MOVE_SHOP_SCENE"); });
    addButton(2, getCsb(), "//btn_2", [this] {
        bool hasPaid = casino()->decUltraFeverTicketCount();
        hide([this, hasPaid] {
            if (hasPaid) onStart();
        });
    });
}

// ---- More games ----

bool CSPopupSlotPromotion::init() {
    BasePopup::init();
    addPart<CSBtnTV>(this, need(getCsb(), "slot_SpeechBalloon_BG/node_btn_TV"));
    Node* balloon = need(getCsb(), "slot_SpeechBalloon_BG");
    need<Text>(balloon, "Text_01")->setText(casino()->withSlotPrice(casino()->getCasinoCharaInfo().promo_in_slot_text));
    need<Text>(balloon, "btn/Text_03")
        ->setText(std::to_string(casino()->getSlotCostInfo().value_or(CasinoCostEntity()).cost));
    updateCurrTicketCount();
    return true;
}

void CSPopupSlotPromotion::updateCurrTicketCount() {
    need<Text>(getCsb(), "slot_SpeechBalloon_BG/slots_ticket/Text_02")
        ->setText(std::to_string(GameManager::getInstance()->_playerEntity.ticket));
}

void CSPopupSlotPromotion::addBtnEvent() {
    addButton(0, getCsb(), "//btn", [this] { onTapPlayMore(); });
}

void CSPopupSlotPromotion::onTapPlayMore() {
    if (!casino()->fillSlotCountByTicket()) return onTooFewTickets();
    hide();
    int times = ++casino()->playerCasino.slot_extend_count;
    CommonService::sendEvent("extendPlaySlot", std::to_string(times));
    onBought();
}

// ---- Ads ----

void CSPopupSlotInterstitialAd::show(std::function<void()> shown) {
    BasePopup::show([shown = std::move(shown)] {
        if (shown) shown();
        NativeExt::AdNativeBridge::startAdstirInterstitialSlot();
    });
}

void CSPopupSlotInterstitialAd::hide(std::function<void()> hidden) {
    NativeExt::AdNativeBridge::stopAdstirInterstitialSlot();
    BasePopup::hide(std::move(hidden));
}
