#include "Csb/Common/Game/CSPopupSelect.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "GameManager.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;
using namespace PWUtils;

static std::string layoutFor(const std::string& message, CSPopupSelect::Type type) {
    if (type == CSPopupSelect::Type::CoinSale) return "popup_shop_sale.csb";
    const auto lineBreaks = std::ranges::count(StringUtil::withLineBreaks(message), '\n');
    const bool needsHighWindow = type == CSPopupSelect::Type::WithIcon || lineBreaks > 1;
    return needsHighWindow ? "popup_YESorNO_2.csb" : "popup_YESorNO.csb";
}

static constexpr const char* priceBadge = "BG_Pink1";  // only visible after setSalePrice()
static constexpr const char* noLabel = "images/btn_text_L01.png";
static const char* yesLabel(CSPopupSelect::Type type) {
    return type == CSPopupSelect::Type::CoinSale ? "images/btn_text_R02.png" : "images/btn_text_R01.png";
}

CSPopupSelect::CSPopupSelect(std::string message, Type type)
    : BasePopup(layoutFor(message, type)), _message(StringUtil::withLineBreaks(message)), _type(type) {}

bool CSPopupSelect::init() {
    BasePopup::init();
    _window = need(getCsb(), "Goal_popup_BG");
    need<Text>(_window, "Text_01")->setText(_message);
    addAnswerButtons();
    if (Node* icon = find(_window, "top_item/icon")) icon->setVisible(_type == Type::WithIcon);
    need(_window, priceBadge)->setVisible(false);  // until setSalePrice() is called
    return true;
}

void CSPopupSelect::addAnswerButtons() {
    _noButton = addPart<CSBtn>(this, need(_window, "btn_L"), noLabel);
    _yesButton = addPart<CSBtn>(this, need(_window, "btn_R"), yesLabel(_type));
    _noButton->onTap = [this] { closeAndCall(onTapNo); };
    _yesButton->onTap = [this] { answerYes(); };
    if (_type == Type::OneButton) {
        _noButton->getCsb()->setVisible(false);
        _yesButton->getCsb()->setX(_window->size().width / 2);
    } else {
        // Where there is a choice, a quick tap must not say "yes" to a question that the player has not read.
        _yesButton->getButtonWick("//btn")->ignoreHastyTaps();
    }
}

void CSPopupSelect::addBtnEvent() {
    addButton("//btn_close", [this] { closeAndCall(onTapClose); });
}

void CSPopupSelect::closeAndCall(const std::function<void()>& callback) {
    if (_isAnswered) return;
    _isAnswered = true;
    hide(callback);
}

void CSPopupSelect::answerYes() {
    if (_closesOnYes)
        closeAndCall(onTapYes);
    else if (!_isAnswered)
        notify(onTapYes);
}

void CSPopupSelect::setButtonImage(const std::string& left, const std::string& right) {
    setLeftButtonImage(left);
    setRightButtonImage(right);
}

void CSPopupSelect::setButtonType(Type type) { setButtonImage(noLabel, yesLabel(type)); }

void CSPopupSelect::setButtonEnabled(bool left, bool right) {
    _noButton->getButtonWick("//btn")->setUnlocked(left);
    _yesButton->getButtonWick("//btn")->setUnlocked(right);
}

void CSPopupSelect::setSalePrice(int price) {
    Node* badge = need(_window, priceBadge);
    badge->setVisible(true);
    need<Text>(badge, "Text_01")->setText(std::to_string(price));
}

void CSPopupSelect::setPurchaseSaleCoinLimitText(const std::string& timesPerPlayer) {
    const std::string& comment = game()->getRoomParam().buy_coin_sale_limit_comment;
    if (auto* text = find<Text>(_window, "Text_02"))
        text->setText(StringUtil::replaceWord(comment, "{limit_count}", timesPerPlayer));
}
