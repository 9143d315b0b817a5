#include "Csb/CasinoScene/CSCasinoScene.h"
#include "Csb/CasinoScene/CSBtnExchange.h"
#include "Csb/CasinoScene/CSBtnTV.h"
#include "Csb/CasinoScene/CSCasinoGameList.h"
#include "Csb/Common/Game/CSBtnReturn.h"
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/SlotScene/CSMedalCount.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "engine/ui/Text.h"

using namespace engine;

// Builds the casino's lobby, which stays hidden until show() is called.
bool CSCasinoScene::init() {
    BaseCsb::init();
    gotoStartFrameAndPause("show");  // the first frame of the animation that makes the lobby appear
    Node* stage = need(getCsb(), "Panel_38");
    addPart<CSMedalCount>(this, need(stage, "node_casino_coin"));
    _video = addPart<CSBtnTV>(this, need(stage, "node_btn_TV"));  // offers tickets for watching a video
    _games = addPart<CSCasinoGameList>(this, need(stage, "casino_game"));
    _games->onTapPlay = [this](bool hasPaid) { onTapPlay(hasPaid); };
    initHeader(need(getCsb(), "header"));
    initHost();
    return true;
}

// Adds the buttons at the top, which lead back, to the medal exchange, and to the casino's rules. Each button waits at
// the first frame of its animation until show() plays it.
void CSCasinoScene::initHeader(Node* header) {
    _return = addPart<CSBtnReturn>(this, need(header, "node_btn_Return"));
    _return->onTap = [this] { onTapReturn(); };
    _return->gotoStartFrameAndPause("in");
    _exchange = addPart<CSBtnExchange>(this, need(header, "node_btn_ClearingHouse_casino"));
    _exchange->onTap = [this] { onTapExchange(); };
    _exchange->gotoStartFrameAndPause("show");
    _rule = addPart<SimpleCsb>(this, need(header, "btn_CasinoRule"), "btn_CasinoRule.csb");
    _rule->addButton("//btn_rule", [this] { onTapRule(); });
    _rule->gotoStartFrameAndPause("show");
}

// Adds the host, a character who stands in the lobby and says in a speech balloon what the slot machine costs.
void CSCasinoScene::initHost() {
    const CasinoCharaEntity host = casino()->getCasinoCharaInfo();
    auto* figure = make<OutlineRealChara>(StoryCharaSeqDTO(host.chara_id, host.clothes_id));
    figure->act(host);  // takes the pose and the face that the master data give the host
    need(getCsb(), "slot_base_chara_node")->addChild(figure);
    _balloon = addPart<SimpleCsb>(this, need(getCsb(), "node_casino_SpeechBalloon"), "casino_SpeechBalloon.csb");
    auto* words = need<Text>(_balloon->getCsb(), "slot_SpeechBalloon_BG/Text_01");
    words->setText(casino()->fillInSlotPrice(host.message_slot));  // the message has a placeholder for the price
}

// First the lobby appears. Then the buttons and the host's speech balloon begin to appear, and `onShown` is called.
void CSCasinoScene::show(std::function<void()> onShown) {
    playAnimation("show", [this, onShown = std::move(onShown)] {
        _balloon->playAnimation("show", [this] { _balloon->loopAnimation("wait"); });
        _return->playAnimation("in");
        _exchange->playAnimation("show");
        _video->show();
        _rule->playAnimation("show");
        onShown();
    });
}

// Everything disappears at the same time. `onHidden` is called when the lobby has gone.
void CSCasinoScene::hide(std::function<void()> onHidden) {
    _balloon->playAnimation("hide");
    _return->playAnimation("out");
    _exchange->playAnimation("hide");
    _video->hide();
    _rule->playAnimation("hide");
    playAnimation("hide", std::move(onHidden));
}
