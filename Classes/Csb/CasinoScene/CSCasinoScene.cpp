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

bool CSCasinoScene::init() {
    BaseCsb::init();
    gotoStartFrameAndPause("show");  // hidden until show()
    Node* stage = need(getCsb(), "Panel_38");
    addPart<CSMedalCount>(this, need(stage, "node_casino_coin"));
    _videoButton = addPart<CSBtnTV>(this, need(stage, "node_btn_TV"));
    _gameList = addPart<CSCasinoGameList>(this, need(stage, "casino_game"));
    _gameList->onTapPlay = [this](bool hasPaid) { onTapPlay(hasPaid); };
    initHeader(need(getCsb(), "header"));
    initHost();
    return true;
}

// The buttons stay hidden until show().
void CSCasinoScene::initHeader(Node* header) {
    _backButton = addPart<CSBtnReturn>(this, need(header, "node_btn_Return"));
    _backButton->onTap = [this] { onTapReturn(); };
    _backButton->gotoStartFrameAndPause("in");
    _exchangeButton = addPart<CSBtnExchange>(this, need(header, "node_btn_ClearingHouse_casino"));
    _exchangeButton->onTap = [this] { onTapExchange(); };
    _exchangeButton->gotoStartFrameAndPause("show");
    _rulesButton = addPart<SimpleCsb>(this, need(header, "btn_CasinoRule"), "btn_CasinoRule.csb");
    _rulesButton->addButton("//btn_rule", [this] { onTapRule(); });
    _rulesButton->gotoStartFrameAndPause("show");
}

// The host, one of the game's characters, stands in the lobby and says what the slot machine costs.
void CSCasinoScene::initHost() {
    const CasinoCharaEntity host = casino()->getCasinoCharaInfo();
    auto* figure = make<OutlineRealChara>(StoryCharaSeqDTO(host.chara_id, host.clothes_id));
    figure->takePoseFrom(host);
    need(getCsb(), "slot_base_chara_node")->addChild(figure);
    _speechBalloon = addPart<SimpleCsb>(this, need(getCsb(), "node_casino_SpeechBalloon"), "casino_SpeechBalloon.csb");
    auto* words = need<Text>(_speechBalloon->getCsb(), "slot_SpeechBalloon_BG/Text_01");
    words->setText(casino()->fillInSlotOffer(host.message_slot));  // the message has a placeholder for the price
}

void CSCasinoScene::show(std::function<void()> onShown) {
    playAnimation("show", [this, onShown = std::move(onShown)] {
        _speechBalloon->playAnimation("show", [this] { _speechBalloon->loopAnimation("wait"); });
        _backButton->playAnimation("in");
        _exchangeButton->playAnimation("show");
        _videoButton->show();
        _rulesButton->playAnimation("show");
        onShown();
    });
}

void CSCasinoScene::hide(std::function<void()> onHidden) {
    _speechBalloon->playAnimation("hide");
    _backButton->playAnimation("out");
    _exchangeButton->playAnimation("hide");
    _videoButton->hide();
    _rulesButton->playAnimation("hide");
    playAnimation("hide", std::move(onHidden));
}
