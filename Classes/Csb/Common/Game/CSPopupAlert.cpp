#include "Csb/Common/Game/CSPopupAlert.h"
#include "Module/UI/FittedText.h"
#include "Module/UI/GrowingWindow.h"

using namespace engine;

static constexpr const char* buttonRow = "buttons";

CSPopupAlert::CSPopupAlert(BtnType type, std::string message)
    : BasePopup("popup_alert.csb"), _type(type), _message(std::move(message)) {}

bool CSPopupAlert::init() {
    BasePopup::init();
    _window = need(getCsb(), "Goal_popup_BG");
    _buttons = make<SimpleCsb>("btn_word_2.csb");
    _buttons->setPosition({320, 100});
    _window->addChild(_buttons, 0, buttonRow);
    setBtnType(_type);
    setMessage(_message);
    return true;
}

void CSPopupAlert::setBtnType(BtnType type) {
    constexpr const char* looks[] = {"off", "01", "02", "03", "04", "05"};
    _buttons->playAnimation(looks[static_cast<int>(type)]);
    constexpr float roomForButtons = 124;
    auto* message = need(_window, "Text_01");
    if (type == BtnType::None) message->setY(message->position().y - roomForButtons / 2);
}

void CSPopupAlert::setMessage(const std::string& text) {
    constexpr float roomForText = 252;
    auto* message = need<Text>(_window, "Text_01");
    float extra = setLongText(message, text)->size().height - roomForText;
    if (extra <= 0) return message->setArea({message->size().width, roomForText});  // centres a short text
    growWindow(_window, extra, {buttonRow});
}

void CSPopupAlert::onExit() {
    BasePopup::onExit();
    notify(onGone);
}

void CSPopupAlert::addBtnEvent() {
    constexpr struct {
        const char* path;
        bool confirms;
    } buttons[] = {{"//btn_decision", true}, {"//btn_ok", true},  {"//btn_gift", true},
                   {"//btn_close", false},   {"//btn_yes", true}, {"//btn_no", false}};
    for (auto [path, confirms] : buttons) {
        auto* button = _buttons->addButton(path, [this, confirms] {
            auto answered = confirms ? onTapOkBtn : onTapCancelBtn;
            if (_autoHide)
                hide(std::move(answered));
            else if (answered)
                answered();
        });
        if (confirms && _type != BtnType::Ok) button->setDeliberate();
    }
}
