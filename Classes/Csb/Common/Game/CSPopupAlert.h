#pragma once
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"

// A message box. With BtnType::None, the player cannot close it.
class CSPopupAlert : public BasePopup {
public:
    enum class BtnType { None, Gift, Ok, Close, YesNo, DecideClose };

    CSPopupAlert(BtnType type, std::string message);
    bool init() override;
    void setAutoHideEnabled(bool enabled) { _closesOnTap = enabled; }

    std::function<void()> onTapOkBtn, onTapCancelBtn;
    std::function<void()> onGone;  // when the box leaves the screen, for whatever reason
    void onEnter() override;
    void onExit() override;

protected:
    void addBtnEvent() override;

private:
    void setBtnType(BtnType type);
    void setMessage(const std::string& text);
    void onTapButton(const std::function<void()>& callback);

    engine::Node* _window = nullptr;
    SimpleCsb* _buttonRow = nullptr;
    BtnType _type;
    std::string _message;
    bool _closesOnTap = true;
};
