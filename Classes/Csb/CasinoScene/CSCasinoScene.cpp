#include "Csb/CasinoScene/CSCasinoScene.h"
#include "Csb/CasinoScene/CSBtnTV.h"
#include "Csb/Common/OutlineRealChara.h"
#include "Csb/Common/RealChara.h"
#include "Csb/SlotScene/SlotCounters.h"
#include "GameManager.h"
#include "Service/CasinoService.h"
#include "engine/ui/Text.h"

using namespace engine;

static CasinoService* casino() { return GameManager::getInstance()->getCasinoSvc(); }

bool CSCasinoScene::init() {
    BaseCsb::init();
    gotoStartFrameAndPause("show");
    addPart<CSMedalCount>(this, need(getCsb(), "node_casino_coin"));
    addPart<CSBtnTV>(this, need(getCsb(), "node_btn_TV"));
    addButton(0, getCsb(), "//btn_Return", [this] { onTapReturn(); });
    addButton(1, getCsb(), "//btn_ClearingHouse_casino", [this] { onTapExchange(); });
    addButton(2, getCsb(), "//btn_CasinoRule", [this] { onTapRule(); });
    addButton(3, getCsb(), "//btn_play", [this] { play(); });
    initHost();
    updateTicketCount();
    return true;
}

void CSCasinoScene::initHost() {
    CasinoCharaEntity host = casino()->getCasinoCharaInfo();
    CasinoCostEntity price = casino()->getSlotCostInfo().value_or(CasinoCostEntity());
    auto* figure = make<OutlineRealChara>(StoryCharaSeqDTO(host.chara_id, host.clothes_id));
    figure->act(host);
    need(getCsb(), "slot_base_chara_node")->addChild(figure);
    need<Text>(getCsb(), "slot_SpeechBalloon_BG/Text_01")->setText(casino()->withSlotPrice(host.message_slot));
    need<Text>(getCsb(), "casino_game/btn_play/Text_02")->setText(std::to_string(price.cost));
}

void CSCasinoScene::updateTicketCount() {
    need<Text>(getCsb(), "casino_game/slots_ticket/Text_01")
        ->setText(std::to_string(GameManager::getInstance()->_playerEntity.ticket));
}

void CSCasinoScene::play() {
    bool hasPaid = casino()->fillSlotCountByTicket();
    if (hasPaid) clearBtnFunc();  // nothing is bought twice
    updateTicketCount();
    onTapPlay(hasPaid);
}

void CSCasinoScene::show(Ended shown) {
    playAnimation("show", false, [this, shown = std::move(shown)] {
        playAnimation("wait", true);
        shown();
    });
}

void CSCasinoScene::hide(Ended hidden) { playAnimation("hide", false, std::move(hidden)); }
