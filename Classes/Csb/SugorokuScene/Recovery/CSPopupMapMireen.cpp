#include "Csb/SugorokuScene/Recovery/CSPopupMapMireen.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Shop/CSPopupCoinUse.h"
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/Common/Story/RealChara.h"
#include "Csb/SugorokuScene/Recovery/BtnUseDice.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/CommonService.h"
#include "Service/Shop/ShopService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::replaceWord;

static constexpr const char* updateTimer = "follow_time";

CSPopupMapMireen::CSPopupMapMireen(Kind kind, StageId stage)
    : BasePopup(kind == Kind::DiceRecovery ? "popup_map_mireen5.csb" : "popup_map_mireen2.csb"), _kind(kind),
      _stage(stage) {}

// Opens when the player has no dice left, or too few tickets for the casino. A character offers more of them, for
// watching a video or for a price.
bool CSPopupMapMireen::init() {
    BasePopup::init();
    _window = need(getCsb(), "Goal_popup_BG");
    addButton("//btn_BG2", [this] { playVideo(); });
    if (isForDice())
        addDiceButtons();
    else
        addTicketButton();
    common()->recoverVideoCountIfPossible();  // on a new day, the player can watch all videos again
    showState(getVideoState());
    return true;
}

// If there is no video, or none has begun after several taps, calls onFailedVideo().
void CSPopupMapMireen::playVideo() { game()->getAdSvc()->playVideoOrInterstialAd(_kind, _videoTaps, onFailedVideo); }

void CSPopupMapMireen::addDiceButtons() {
    _useDiceButtons = make<BtnUseDice>(need(_window, "node_btn_gacha_1"), need(_window, "node_btn_gacha_2"));
    addChild(_useDiceButtons);
    updateDiceCount();
}

void CSPopupMapMireen::addTicketButton() {
    _buyTicketsButton = addPart<CSBtnGacha>(this, need(_window, "node_btn_gacha_1"));
    _buyTicketsButton->onTap = [this] { openTicketPurchasePopup(); };
    updateTicketPrice();
}

// Updates the popup every second, as videos may become available and dice may recover.
void CSPopupMapMireen::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    // Despite its name, this event means that the player has received dice or tickets.
    listen(GameEvent::closePopupRecoverDiceCount, [this] { updateCharaRecoverUI(); });
    schedule(this, updateTimer, [this](float) { onSecondPassed(); }, /*interval=*/1);
    if (!isForDice()) requestCoinCount();
}

void CSPopupMapMireen::requestCoinCount() {
    listen(GameEvent::updateCoinCount, [this] { updateTicketPrice(); });
    coins()->getCoinAmountFromServer(_stage, [busy = BusyScreen::cover(this)](auto...) { busy->end(); });
}

void CSPopupMapMireen::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}

CSPopupMapMireen::State CSPopupMapMireen::getVideoState() const {
    if (isForDice()) return game()->getAdSvc()->canRecoverByVideo() ? Offer : NoneLeft;
    return game()->getCasinoSvc()->canShowVideoInCasino() ? Offer : Later;
}

void CSPopupMapMireen::onSecondPassed() {
    const bool needsNoDice = isForDice() && sugoroku()->isMaxDiceCount();
    if (needsNoDice)
        hide();
    else
        showState(getVideoState());
}

// "{time}" is in minutes.
static std::string fillInVideoOffer(const std::string& text) {
    std::string message = PWUtils::StringUtil::withLineBreaks(text);
    message = replaceWord(message, "{count}", std::to_string(player().available_video_count));
    return replaceWord(message, "{time}", std::to_string(game()->getCasinoSvc()->getTimeLeftToShowVideo()));
}

// A character offers a video for a reward, or says why not now. Called every second, as the message may count down the
// time until the next video.
void CSPopupMapMireen::showState(State state) {
    // The character's pose and message, one row for each State. The master data may lack the last ones.
    const std::vector<CharaAnimEntity> rows = AdService::getVideoOfferAnimations(_kind);
    const bool hasRow = state < static_cast<int>(rows.size());
    if (_state != state) {  // only after a change, as showChara() starts the character's animation anew
        _state = state;
        getButtonWick("//btn_BG2")->setUnlocked(/*isUnlocked=*/state == Offer);
        if (hasRow) showChara(rows[state]);
    }
    if (!hasRow) return;
    auto* message = need<Text>(_window, "BG_comment/Text_01");
    message->setText(fillInVideoOffer(rows[state].message));
}

void CSPopupMapMireen::showChara(const CharaAnimEntity& row) {
    if (_chara) _chara->removeFromParent();
    auto* chara = make<OutlineRealChara>(StoryCharaSeqDTO(row.chara_id, row.clothes_id));
    chara->takePoseFrom(row);
    need(_window, "clipping/node_chara")->addChild(chara);
    _chara = chara;
}

void CSPopupMapMireen::updateDiceCount() {
    PlayerDiceEntity dice = sugoroku()->getDice();
    need<Text>(_window, "line_1/Text_02")->setText("×" + std::to_string(dice.gold_dice_count));
    need<Text>(_window, "line_2/Text_03")->setText("×" + std::to_string(dice.silver_dice_count));
}

void CSPopupMapMireen::updateCharaRecoverUI() {
    unschedule(this, updateTimer);
    post(whileAlive(this, [this] { endOffer(); }));
}

// The popup has offered dice for the board, or tickets for the casino. Called when the player has received them: the
// character says so, and there is nothing more to get here.
void CSPopupMapMireen::endOffer() {
    showState(Done);
    if (isForDice()) {
        _useDiceButtons->clearBtnEvent();  // disables the buttons that turn gold and silver dice into ordinary ones
        updateDiceCount();                 // the gold and silver dice that are left
    } else {
        _buyTicketsButton->disableBtn();
    }
}

// ---- Tickets ----

// Writes the price of the casino tickets on their button, which works as soon as the server has told how many coins the
// player has.
void CSPopupMapMireen::updateTicketPrice() {
    using enum CSBtnGacha::BtnType;
    const CasinoParamEntity casino = game()->getCasinoSvc()->getCasinoParam();
    const int ticketCount = casino.coin_ticket, priceInCoins = casino.coin_for_ticket;
    const CSBtnGacha::Label buyTickets{std::to_string(ticketCount) + "枚買う"};
    const bool areCoinsKnown = coins()->isCoinCountCached();
    _buyTicketsButton->setBtnType(areCoinsKnown ? Pay : Waiting, buyTickets);
    if (areCoinsKnown) _buyTicketsButton->setAddupSalePrice(priceInCoins);  // split into free and paid coins
}

void CSPopupMapMireen::openTicketPurchasePopup() {
    const int price = game()->getCasinoSvc()->getCasinoParam().coin_for_ticket;
    auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::Tickets, price);
    popup->preparePurchase = [] { return shop()->purchaseCasinoTickets(); };
    popup->onUseCoin = [](CoinType) { dispatchEvent(GameEvent::closePopupRecoverDiceCount); };
    openPopup(this, popup, z());
}
