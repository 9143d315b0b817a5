#include "Csb/Common/Shop/CSPopupCoinUse.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/Common/Shop/SaleEnded.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/CommonService.h"
#include "Utils/PWServerTimeUtil.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::replaceWord;

// Most types use the ordinary "buy" label.
static CSBtnGacha::Label labelOf(CSPopupCoinUse::Type type) {
    using enum CSPopupCoinUse::Type;
    if (type == SingleDraw) return {.picture = "btn_text_gacha01.png"};
    if (type == TenDraws) return {.picture = "btn_text_gacha02.png"};
    if (type == BattleRetry) return {.picture = "btn_text_retry.png"};
    return {};
}

std::string CSPopupCoinUse::question(Type type) {
    using enum CSPopupCoinUse::Type;
    const RoomParamEntity& texts = game()->getRoomParam();
    switch (type) {
    case Interior: return texts.buy_furniture_comment;
    case Room: return texts.buy_room_cooment;
    case RoomExtension: return texts.buy_room_extend_comment;
    case Tickets: {
        CasinoParamEntity casino = game()->getCasinoSvc()->getCasinoParam();
        return replaceWord(casino.coin_ticket_confirm_text, "{count}", std::to_string(casino.coin_ticket));
    }
    case ShopItem: return "本当に購入しますか？";
    case BattleRetry: return "コインを使用して\n「リトライ」しますか？";
    default: return texts.gacha_start_comment;
    }
}

CSPopupCoinUse::CSPopupCoinUse(Type type, int price)
    : BasePopup("popup_shop_sumCoin.csb"), _type(type), _price(price), _label(labelOf(type)) {}

bool CSPopupCoinUse::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    _button = addPart<CSBtnGacha>(this, need(window, "node_btn_gacha"));
    _button->setBtnType(CSBtnGacha::BtnType::Waiting);
    _button->setSalePrice(_price);
    _button->onTap = [this] { onTapBtn(); };
    need(window, "Text_02")->setVisible(!isPaidOnly());
    updateShares();
    return true;
}

void CSPopupCoinUse::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateShares(); });
    if (coins()->isCoinCountCached()) return;
    auto counted = [this](Outcome outcome) {
        if (outcome != Outcome::Done) hide();  // without the counts there is nothing to agree to
    };
    coins()->getCoinAmountFromServer(StageId::Shop, whileAlive(this, counted));
}

void CSPopupCoinUse::addBtnEvent() {
    addButton("//btn_close", [this] {
        hide([this] {
            if (onHide) post(onHide);
        });
    });
}

void CSPopupCoinUse::setStepDrawCount(int count) {
    _label = CSBtnGacha::drawTimes(count);
    updateShares();
}

void CSPopupCoinUse::updateButton(bool isLacking) {
    using enum CSBtnGacha::BtnType;
    if (isLacking) return _button->setBtnType(TooFewCoins);
    if (isPaidOnly()) return _button->setBtnType(PaidDraw);
    _button->setBtnType(Pay, _label);
    _button->setAddupSalePrice(_price);
}

// The button stays in its waiting state until the coin counts are known.
void CSPopupCoinUse::updateShares() {
    if (!coins()->isCoinCountCached()) return;
    _shares = coins()->getShares(_price, isPaidOnly());
    bool isLacking = _shares.lacking > 0;
    updateButton(isLacking);

    std::string message;
    if (isLacking) {
        message = replaceWord(game()->getRoomParam().pcoin_lack_text, "{pcoin}", std::to_string(_shares.lacking));
    } else {
        auto list = [&message](const char* name, int count) {
            if (count > 0) message += name + std::to_string(count) + "枚\n";
        };
        list("プラチナタンディコイン", _shares.paid);
        list("ゴールドタンディコイン", _shares.free);
        message = message.empty() ? "無料です！" : message + "を使用しますか？";
    }
    need<Text>(getCsb(), "Goal_popup_BG/Text_01")->setText(PWUtils::StringUtil::withLineBreaks(message));
}

void CSPopupCoinUse::onTapBtn() {
    if (_shares.lacking > 0) return dispatchEvent(GameEvent::showPopupPurchasePlutium);
    auto* confirm = make<CSPopupSelect>(question(_type));
    confirm->onTapYes = whileAlive(this, [this] { pay(); });
    openPopup(this, confirm);
}

// Offers are limited in time, so the server's clock is checked before paying.
void CSPopupCoinUse::pay() {
    if (_shares.lacking > 0 || !scene()) return;
    using Status = PWServerTimeUtil::Status;
    constexpr int timeout = 5;
    auto goOn = whileAlive(this, [this, busy = BusyScreen::cover(scene())] { spend(busy); });
    auto answered = [goOn](Status status, std::int64_t difference) {
        common()->onGetServerTime(status == Status::Success, difference);
        if (status == Status::Success) return goOn();
        dispatchEvent(GameEvent::onGetServerTime, status == Status::Maintenance);
    };
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(answered, timeout);
}

void CSPopupCoinUse::spend(std::shared_ptr<BusyScreen> busy) {
    auto purchase = prepare ? prepare() : std::nullopt;
    if (!purchase) return tellSaleEnded(this, [this] { hide(); });
    auto answered = [this, busy, type = _shares.paid > 0 ? CoinType::Paid : CoinType::Free](Outcome outcome) {
        if (outcome == Outcome::Declined) return;  // the popup shows that the coins no longer suffice
        hide();  // after a failure, too: the deal may still be carried out, and another tap would start a second one
        if (outcome == Outcome::Done) notify(onUseCoin, type);
    };
    coins()->useAddupCoins(_shares.paid, _shares.free, *purchase, whileAlive(this, answered));
}
