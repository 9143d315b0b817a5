#pragma once
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"

// The game's message box: a text, and a row of buttons that depends on the type. The window grows with its text.
class CSPopupAlert : public BasePopup {
public:
    enum class BtnType { None, Gift, Ok, Close, YesNo, DecideClose };

    CSPopupAlert(BtnType type, std::string message);
    bool init() override;
    // By default, a tap on a button closes the box. With false, the box stays open, and can be tapped again.
    void setAutoHideEnabled(bool enabled) { _closesOnTap = enabled; }

    std::function<void()> onTapOkBtn, onTapCancelBtn;
    std::function<void()> onGone;  // called when the box leaves the screen, for whatever reason
    void onExit() override;

protected:
    void addBtnEvent() override;

private:
    void setBtnType(BtnType type);  // chooses the row of buttons
    void setMessage(const std::string& text);
    void onTapButton(const std::function<void()>& callback);  // usually closes the box, and then calls `callback`

    engine::Node* _window = nullptr;
    SimpleCsb* _buttonRow = nullptr;
    BtnType _type;
    std::string _message;
    bool _closesOnTap = true;
};
