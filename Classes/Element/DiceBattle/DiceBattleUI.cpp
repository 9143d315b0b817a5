#include "Element/DiceBattle/DiceBattleUI.h"
#include "Csb/DiceBattle/CSPopupDoubleDice.h"
#include "Csb/ShopScene/CSPopupShopItem.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "GameEvents.h"
#include "Service/Dungeon/DiceBattleService.h"
#include "Service/Shop/ItemService.h"
#include "Service/Shop/ShopService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"
#include "engine/io/Store.h"

using namespace engine;

// "Double dice" are items: each lets the player throw two dice once.
static std::int64_t ownedDoubleDice() { return game()->getItemSvc()->getCount(GoodsCode::doubleDice); }
static bool isSpeedUp() { return store::getBool("isSpeedUp"); }  // on this device, not in the player's data

static constexpr int diceZ = 1, popupZ = 2;

// Shows the boss, the party, and the buttons by which the player attacks the boss with one or two dice.
bool DiceBattleUI::init() {
    _stage = make<CSDiceBattle>(game()->getDiceBattleSvc()->diceBattleInfo);
    setSize(_stage->size());
    addChild(_stage);
    _stage->initSpeedUp(isSpeedUp());
    _stage->onSpeedUpChanged = [](bool on) { store::set("isSpeedUp", on); };
    _stage->getAttackUI()->onTapAttack = [this] { onTapAttack(); };
    _stage->getAttackUI()->onTapDoubleDice = [this] { onTapDoubleDice(); };
    updateDoubleDiceCount();
    return true;
}

void DiceBattleUI::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    // This event also follows a purchase of double dice.
    listen(GameEvent::updateCoinCount, [this] { updateDoubleDiceCount(); });
}

void DiceBattleUI::showStartCutIn(std::function<void()> shown) { _stage->playStartCutIn(std::move(shown)); }

void DiceBattleUI::showWait() {
    _usesDoubleDice = false;
    updateDoubleDiceCount();
    _stage->setBossAction(RealCharaActionType::Default);
    _stage->setPartyFace(BaseChara::FaceType::Wait);
    _stage->playButtonEnable(true);
}

// ---- Two dice at once ----

static std::optional<ShopItemDTO> doubleDiceOffer() {
    if (!shop()->isRegisterdShopItem(Goods::of(GoodsCode::doubleDice).shopItem)) return std::nullopt;
    return shop()->getShopItemDetailInfo(game()->getDungeonParam().purchase_double_dice_shop_detail_id);
}

void DiceBattleUI::updateDoubleDiceCount() {
    const int chosenForThisThrow = _usesDoubleDice ? 1 : 0;
    const auto countLeft = std::max<std::int64_t>(ownedDoubleDice() - chosenForThisThrow, 0);
    const bool isForSale = doubleDiceOffer().has_value();
    _stage->getAttackUI()->updateDoubleDiceButton(countLeft, _usesDoubleDice, isForSale);
}

// Before an attack, the player can choose to throw two dice instead of one.
void DiceBattleUI::onTapDoubleDice() {
    if (ownedDoubleDice() > 0)
        askForDoubleDice();
    else if (auto offer = doubleDiceOffer())
        openDoubleDiceSale(*offer);
    else  // the sale has just ended
        enableButtons();
}

void DiceBattleUI::enableButtons() {
    updateDoubleDiceCount();
    _stage->getAttackUI()->setTouchEnabled(true);
}

// For the next attack, the player can use up an item to throw two dice. After either answer, the attack can begin.
void DiceBattleUI::askForDoubleDice() {
    auto* question = make<CSPopupDoubleDice>(ownedDoubleDice());
    question->onTapYes = [this] {
        _usesDoubleDice = true;
        enableButtons();
    };
    question->onClose = [this] { enableButtons(); };  // not called after "yes"
    openPopup(this, question, popupZ);
}

void DiceBattleUI::openDoubleDiceSale(const ShopItemDTO& offer) {
    auto* sale = make<CSPopupShopItem>(offer, StageId::DoubleDice);
    sale->onClose = [this] { enableButtons(); };
    openPopup(this, sale, popupZ);
}

// ---- A turn ----

// The player throws dice: the higher the numbers, the more the attack hurts the boss.
void DiceBattleUI::onTapAttack() {
    const bool isLeaving = leaveIfEventClosed();
    if (isLeaving) return;
    createDice(_usesDoubleDice ? 2 : 1);
    _dice->onDecideDice = [this](const std::vector<int>& faces) { _turn = decideTurn(faces); };
    _dice->onPlayedCutIn = [this] { playTurnAfterThrow(); };
    _dice->show();
}

void DiceBattleUI::playTurnAfterThrow() {
    removeDice();
    _stage->playButtonEnable(false, [this] { playSteps(_turn.seqList); });
}

// Adds the dice for an attack. The caller has to set _dice->onPlayedCutIn, to go on when the player has seen the thrown
// numbers.
void DiceBattleUI::createDice(int count) {
    _dice = make<DiceBattleDice>(count, isSpeedUp());
    _dice->onShowFaces = [this, count] {  // called when the dice have been thrown, and the numbers appear
        sounds()->playEffect(Sound::battleThrow);
        _stage->playPartyVoice(count == 2 ? PartyVoiceType::TwoDice : PartyVoiceType::OneDie);
    };
    _dice->onTapCancel = [this] {
        _dice = nullptr;                                // the dice remove themselves from the screen
        _stage->playButtonEnableWithNoAnimation(true);  // unlocks the attack buttons
    };
    addChild(_dice, diceZ);
}

void DiceBattleUI::removeDice() {
    _dice->hide();
    _dice = nullptr;
}

// The game was closed during this turn. The player sees the thrown numbers again, and then the whole turn.
void DiceBattleUI::resumeTurn(const DiceBattleTurnInfoDTO& turn) {
    createDice(static_cast<int>(turn.diceNumList.size()));
    _dice->onPlayedCutIn = [this, steps = turn.seqList] {
        removeDice();
        playSteps(steps);
    };
    _dice->showCutIn(turn.diceNumList);
}

void DiceBattleUI::playSteps(std::vector<DiceBattleTurnSeqDTO> steps) {
    if (steps.empty()) return onTurnEnd();
    const std::vector<DiceBattleTurnSeqDTO> remainingSteps(steps.begin() + 1, steps.end());
    _stage->playTurnStep(steps.front(), [this, remainingSteps] { onStepEnded(remainingSteps); });
}

void DiceBattleUI::onStepEnded(const std::vector<DiceBattleTurnSeqDTO>& remainingSteps) {
    if (remainingSteps.empty())
        onTurnEnd();
    else
        _stage->playWait([this, remainingSteps] { playSteps(remainingSteps); });
}

// ---- The end ----

// The battle is won or lost: the boss and the party react, and a short tune plays, during which the music is quieter.
// The player sees this behind the rewards or, after a loss, behind the offer of another try.
void DiceBattleUI::showResult(const char* sound, RealCharaActionType bossAction, PartyVoiceType voice) {
    constexpr float volumeDuringSound = 0.2f, volumeAfterwards = 0.5f, soundSeconds = 2;
    sounds()->limitBackgroundMusicVolume(volumeDuringSound);
    sounds()->playEffect(sound);
    scheduleOnce(this, "raise_music", soundSeconds, [] { sounds()->limitBackgroundMusicVolume(volumeAfterwards); });
    _stage->playButtonEnableWithNoAnimation(false);  // locks the attack buttons
    _stage->setBossAction(bossAction);
    _stage->playPartyVoice(voice);
}

void DiceBattleUI::showWin() {
    showResult(Sound::win, RealCharaActionType::Win, PartyVoiceType::Win);
    _stage->setPartyFace(BaseChara::FaceType::Stroke);
}

void DiceBattleUI::showLose() {
    showResult(Sound::lose, RealCharaActionType::Lose, PartyVoiceType::Lose);
    _stage->setPartyFace(BaseChara::FaceType::Expel, false);
}

void DiceBattleUI::showRetry() {
    unschedule(this, "raise_music");
    _stage->setPartyFace(BaseChara::FaceType::Stroke);
    _stage->setBossAction(RealCharaActionType::Default);
    _stage->playPartyVoice(PartyVoiceType::Retry);
}
