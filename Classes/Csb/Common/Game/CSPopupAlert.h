#pragma once
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"

// The game's message box: a text, and a row of buttons that depends on the type. The window grows with its text.
class CSPopupAlert : public BasePopup {
public:
    enum class BtnType { None, Gift, Ok, Close, YesNo, DecideClose };

    CSPopupAlert(BtnType type, std::string message);
    bool init() override;
    // On by default. When off, a tap leaves the box open and its buttons active.
    void setAutoHideEnabled(bool enabled) { _autoHide = enabled; }

    std::function<void()> onTapOkBtn, onTapCancelBtn;
    std::function<void()> onGone;  // called when the box leaves the screen, for whatever reason
    void onExit() override;

protected:
    void addBtnEvent() override;

private:
    void setBtnType(BtnType type);
    void setMessage(const std::string& text);
    void answer(const std::function<void()>& callback);

    engine::Node* _window = nullptr;
    SimpleCsb* _buttons = nullptr;
    BtnType _type;
    std::string _message;
    bool _autoHide = true;
};
