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

static std::int64_t ownedDoubleDice() { return game()->getItemSvc()->getCount(GoodsCode::doubleDice); }
static bool isSpeedUp() { return store::getBool("isSpeedUp"); }  // stored per device

bool DiceBattleUI::init() {
    _stage = make<CSDiceBattle>(game()->getDiceBattleSvc()->diceBattleInfo);
    setSize(_stage->size());
    addChild(_stage);
    _stage->initSpeedUp(isSpeedUp());
    _stage->onSpeedUpChanged = [](bool on) { store::set("isSpeedUp", on); };
    _stage->getAttackUI()->onTapAttack = [this] { onTapAttack(); };
    _stage->getAttackUI()->onTapDoubleDice = [this] { onTapDoubleDice(); };
    updateDoubleDice();
    return true;
}

void DiceBattleUI::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateDoubleDice(); });  // more may have been bought
}

void DiceBattleUI::showStartCutIn(std::function<void()> shown) { _stage->playStartCutIn(std::move(shown)); }

void DiceBattleUI::showWait() {
    _usesDoubleDice = false;
    updateDoubleDice();
    _stage->setBossAction(RealCharaActionType::Default);
    _stage->setPartyFace(BaseChara::FaceType::Wait);
    _stage->playButtonEnable(true);
}

// ---- Two dice at once ----

static std::optional<ShopItemDTO> doubleDiceForSale() {
    if (!shop()->isRegisterdShopItem(Goods::of(GoodsCode::doubleDice).shopItem)) return std::nullopt;
    return shop()->getShopItemDetailInfo(game()->getDungeonParam().purchase_double_dice_shop_detail_id);
}

void DiceBattleUI::updateDoubleDice() {
    auto left = std::max<std::int64_t>(ownedDoubleDice() - _usesDoubleDice, 0);
    _stage->getAttackUI()->setDoubleDice(left, _usesDoubleDice, doubleDiceForSale().has_value());
}

void DiceBattleUI::onTapDoubleDice() {
    if (ownedDoubleDice() > 0)
        askForDoubleDice();
    else if (auto offer = doubleDiceForSale())
        sellDoubleDice(*offer);
    else
        updateButtons();  // the sale has ended meanwhile
}

void DiceBattleUI::updateButtons() {
    updateDoubleDice();
    _stage->getAttackUI()->setTouchEnabled(true);
}

void DiceBattleUI::askForDoubleDice() {
    auto* question = make<CSPopupDoubleDice>(ownedDoubleDice());
    question->onTapYes = [this] {
        _usesDoubleDice = true;
        updateButtons();
    };
    question->onClose = [this] { updateButtons(); };
    openPopup(this, question, 2);
}

void DiceBattleUI::sellDoubleDice(const ShopItemDTO& offer) {
    auto* sale = make<CSPopupShopItem>(offer, StageId::DoubleDice);
    sale->onClose = [this] { updateButtons(); };
    openPopup(this, sale, 2);
}

// ---- A turn ----

void DiceBattleUI::onTapAttack() {
    if (willDecideDice && !willDecideDice()) return;
    int count = _usesDoubleDice ? 2 : 1;
    makeDice(count)->onDecideDice = [this](const std::vector<int>& faces) { _turn = onDecideDice(faces); };
    _dice->onPlayedCutIn = [this] {
        removeDice();
        _stage->playButtonEnable(false, [this] { playSteps(_turn.seqList); });
    };
    _dice->show();
}

DiceBattleDice* DiceBattleUI::makeDice(int count) {
    _dice = make<DiceBattleDice>(count, isSpeedUp());
    _dice->onShowFaces = [this, count] {
        sounds()->playEffect(Sound::battleThrow);
        _stage->playPartyVoice(count == 2 ? PartyVoiceType::TwoDice : PartyVoiceType::OneDie);
    };
    _dice->onTapCancel = [this] {
        _dice = nullptr;  // the dice remove themselves
        _stage->playButtonEnableWithNoAnimation(true);
    };
    addChild(_dice, 1);
    return _dice;
}

void DiceBattleUI::removeDice() { std::exchange(_dice, nullptr)->hide(); }

// The buttons have not come up yet, so none have to leave.
void DiceBattleUI::resumeTurn(const DiceBattleTurnInfoDTO& turn) {
    makeDice(static_cast<int>(turn.diceNumList.size()))->onPlayedCutIn = [this, steps = turn.seqList] {
        removeDice();
        playSteps(steps);
    };
    _dice->showCutIn(turn.diceNumList);
}

void DiceBattleUI::playSteps(std::vector<DiceBattleTurnSeqDTO> steps) {
    if (steps.empty()) return onTurnEnd();
    _stage->playStep(steps.front(), [this, rest = std::vector(steps.begin() + 1, steps.end())] {
        if (rest.empty()) return onTurnEnd();
        _stage->playWait([this, rest] { playSteps(rest); });
    });
}

// ---- The end ----

void DiceBattleUI::showResult(const char* sound, RealCharaActionType boss, PartyVoiceType voice) {
    constexpr float quiet = 0.2f, low = 0.5f, length = 2;
    sounds()->limitBackgroundMusicVolume(quiet);
    sounds()->playEffect(sound);
    scheduleOnce(this, "raise_music", length, [] { sounds()->limitBackgroundMusicVolume(low); });
    _stage->playButtonEnableWithNoAnimation(false);
    _stage->setBossAction(boss);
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
