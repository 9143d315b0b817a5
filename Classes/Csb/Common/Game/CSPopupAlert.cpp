#include "Csb/Common/Game/CSPopupAlert.h"
#include "Module/UI/FittedText.h"
#include "Module/UI/GrowingWindow.h"
#include "Native/AdNativeBridge.h"

using namespace engine;

static constexpr const char* buttonRowName = "buttons";

CSPopupAlert::CSPopupAlert(BtnType type, std::string message)
    : BasePopup("popup_alert.csb"), _type(type), _message(std::move(message)) {}

bool CSPopupAlert::init() {
    BasePopup::init();
    _window = need(getCsb(), "Goal_popup_BG");
    _buttonRow = make<SimpleCsb>("btn_word_2.csb");
    constexpr Vec2 aboveLowerEdge{320, 100};
    _buttonRow->setPosition(aboveLowerEdge);
    _window->addChild(_buttonRow, 0, buttonRowName);
    setBtnType(_type);
    setMessage(_message);
    return true;
}

void CSPopupAlert::setBtnType(BtnType type) {
    constexpr const char* animations[] = {"off", "01", "02", "03", "04", "05"};
    _buttonRow->playAnimation(animations[static_cast<int>(type)]);
    const bool hasButtons = type != BtnType::None;
    if (hasButtons) return;
    constexpr float heightOfButtons = 124;
    Node* message = need(_window, "Text_01");
    message->setY(message->position().y - heightOfButtons / 2);  // centres the text, as there are no buttons
}

void CSPopupAlert::setMessage(const std::string& text) {
    constexpr float usualHeight = 252;
    auto* message = need<Text>(_window, "Text_01");
    const Widget* textOrList = setLongText(message, text);  // a text that is higher than the screen becomes a list
    const float height = textOrList->size().height;
    if (height > usualHeight)
        changeWindowHeight(_window, height - usualHeight, /*bottomNodes=*/{buttonRowName});
    else
        message->setBoxSize({message->size().width, usualHeight});  // centres a short text vertically
}

void CSPopupAlert::onEnter() {
    BasePopup::onEnter();
    NativeExt::AdNativeBridge::releaseAdstirRectangle();  // the phone would draw the shop's large ad over the box
}

void CSPopupAlert::onExit() {
    BasePopup::onExit();
    notify(onGone);
}

// Each type of alert shows one or two of these buttons.
void CSPopupAlert::addBtnEvent() {
    for (const char* path : {"//btn_decision", "//btn_ok", "//btn_gift", "//btn_yes"}) {
        ButtonWick* button = _buttonRow->addButton(path, [this] { onTapButton(onTapOkBtn); });
        if (_type != BtnType::Ok) button->ignoreHastyTaps();  // a hasty tap must not answer a question
    }
    for (const char* path : {"//btn_close", "//btn_no"})
        _buttonRow->addButton(path, [this] { onTapButton(onTapCancelBtn); });
}

void CSPopupAlert::onTapButton(const std::function<void()>& callback) {
    if (_closesOnTap)
        hide(callback);
    else
        notify(callback);
}
