#pragma once
#include "Csb/Common/Game/CSBtn.h"
#include "Module/UI/BasePopup.h"

// The game's yes/no popup: a text, "no" on the left, "yes" on the right, and a close button. It takes only one answer.
class CSPopupSelect : public BasePopup {
public:
    enum class Type { Question, WithIcon, OneButton, CoinSale };

    explicit CSPopupSelect(std::string message, Type type = Type::Question);
    bool init() override;

    // Called after the popup has closed.
    std::function<void()> onTapYes, onTapNo, onTapClose;
    // When off, "yes" calls onTapYes at once, leaves the popup open, and can be tapped again.
    void setEnableAutoClose(bool enabled) { _autoClose = enabled; }

    engine::Node* getCloseBtn() const { return engine::need(_window, "btn_close_node/btn_close"); }
    engine::Button* getLeftButton() const { return _left->getButton("//btn"); }
    engine::Button* getRightButton() const { return _right->getButton("//btn"); }
    // The labels of the buttons; "" keeps the current one.
    void setButtonImage(const std::string& left, const std::string& right);
    void setLeftButtonImage(const std::string& label) { _left->setBtnImage(label); }
    void setRightButtonImage(const std::string& label) { _right->setBtnImage(label); }
    void setButtonType(Type type);  // sets the labels that popups of this type have
    void setButtonEnabled(bool left, bool right);
    void setSalePrice(int price);                                // shown on a badge
    void setPurchaseSaleCoinLimitText(const std::string& rest);  // how many coins may still be bought in a sale

protected:
    void addBtnEvent() override;

private:
    void answer(const std::function<void()>& callback);
    void answerYes();

    std::string _message;
    Type _type;
    engine::Node* _window = nullptr;
    CSBtn *_left = nullptr, *_right = nullptr;
    bool _autoClose = true, _answered = false;
};
