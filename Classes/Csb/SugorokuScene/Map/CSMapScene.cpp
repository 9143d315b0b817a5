#include "Csb/SugorokuScene/Map/CSMapScene.h"
#include "Csb/Common/Game/CSBtnCamera.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "SoundManager.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSMapScene::init() {
    BaseCsb::init();
    playAnimation("default");
    initHeaderUI(need(getCsb(), "header"));  // virtual: boards of events have another header
    initFooterUI(need(getCsb(), "footer"));
    addButton("//btn_home", [this] { onTapHome(); });
    addButton("//btn_Dise_01", [this] { onTapThrowDice(); });
    addPart<CSBtnCamera>(this, need(getCsb(), "header/node_btn_camera"));
    addButton("//btn_camera", [this] { onTapCamera(); });  // this button is in the layout of CSBtnCamera
    return true;
}

void CSMapScene::initHeaderUI(Node* header) {
    addRotatingBanner(need(header, "node_eve_gacha_banner"));
    addPart<CSMoney>(this, need(header, "node_money"));
    need<Text>(header, "btn_remainingpsd/Text_02")->setText(sugoroku()->getDestName());
    addButton("//btn_remainingpsd", [this] { onTapMapDetailed(); });
}

void CSMapScene::addRotatingBanner(Node* place) {
    auto* banner = addPart<CSEventBanner>(this, place, CSEventBanner::Type::Rotating);
    const bool hasPicture = banner->updateBannerImage();
    if (hasPicture) _banners.push_back(banner);
    place->setVisible(false);  // until onEnterTransitionDidFinish()
}

void CSMapScene::addEventBanner(Node* place, const std::string& picture) {
    auto* banner = addPart<CSEventBanner>(this, place, CSEventBanner::Type::OwnEvent);
    banner->updateBannerImage(picture);
    _banners.push_back(banner);
    place->setVisible(false);  // until onEnterTransitionDidFinish()
}

// When the dice run out, the party's leader appears, and offers more of them in a speech balloon.
void CSMapScene::addLeader(Node* footer) {
    const int leader = idOf(sugoroku()->getLeadCharaType());
    const CollaboCharaEntity lines = charaLines(leader);
    _diceOfferVoice = lines.voice_dice_recovery;
    _leader = make<OutlineGuideChara>(leader);  // hidden until the dice run out
    need(footer, "node_eve_chara")->addChild(_leader);

    _leaderSpeech = addPart<SimpleCsb>(this, need(footer, "node_map_chara_com"), "map_chara_com.csb");
    need<Text>(_leaderSpeech->getCsb(), "map_chara_com_1/Text_01")->setText(lines.dice_recovery_comment);
    _leaderSpeech->addButton("//btn_heal", [] { dispatchEvent(GameEvent::showPopupRecoverDiceCount); });
    _leaderSpeech->getCsb()->setVisible(false);
}

void CSMapScene::initFooterUI(Node* footer) {
    addLeader(footer);
    _diceCount = addPart<SimpleCsb>(this, need(footer, "node_dice_com"), "Dice_com.csb");
    _throwButton = addPart<CSBtnDice>(this, need(footer, "node_btn_Dise"));
    _home = addPart<CSBtnHome>(this, need(footer, "node_btn_home"));
    sugoroku()->updateDiceCountRecoveryTime();  // adds the dice that have recovered
    updateDiceCount();
}

void CSMapScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    for (auto* banner : _banners) banner->show();
    schedule(this, "dice", [this](float) { updateDiceCountRecoveryTime(); }, /*interval=*/1);
}

void CSMapScene::updateDistanceToGoal(std::optional<int> squares) {
    need<Text>(getCsb(), "header/btn_remainingpsd/Text_03")->setText(squares ? std::to_string(*squares) : "-");
}

void CSMapScene::updateDiceCount() {
    int count = player().dice_count;
    _diceCount->getCsb()->setVisible(count > 0);
    need<Text>(_diceCount->getCsb(), "btn_Dice_com_1/Text_01")->setText(std::to_string(count));
    _throwButton->updateUI();
    if (count > 0 && _isOfferingDice) updateRequestDiceRecoveryUI();  // ends the offer
}

// Called every second.
void CSMapScene::updateDiceCountRecoveryTime() {
    sugoroku()->updateDiceCountRecoveryTime();
    updateDiceCount();
    if (!_isOfferingDice && isCaravanStopped()) updateRequestDiceRecoveryUI();
}

// When the player has no dice left, the party's leader appears and offers some. As soon as there are dice again, the
// leader disappears.
void CSMapScene::updateRequestDiceRecoveryUI() {
    const bool needsDice = !sugoroku()->canThrowDice();
    if (needsDice == _isOfferingDice) return;
    _isOfferingDice = needsDice;
    if (needsDice) {
        _leader->show();
        sounds()->playVoice(_diceOfferVoice);
        _leaderSpeech->getCsb()->setVisible(true);
        _leaderSpeech->playAnimation("in", [this] { _leaderSpeech->loopAnimation("wait"); });
    } else {
        _leader->hide();
        _leaderSpeech->playAnimation("out", [this] { _leaderSpeech->getCsb()->setVisible(false); });
    }
}
