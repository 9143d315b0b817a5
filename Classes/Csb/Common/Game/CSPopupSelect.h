#pragma once
#include "Csb/Common/Game/CSBtn.h"
#include "Module/UI/BasePopup.h"

// The game's yes/no popup: a text, "no" on the left, "yes" on the right, and a close button. Only the first tap counts.
class CSPopupSelect : public BasePopup {
public:
    enum class Type { Question, WithIcon, OneButton, CoinSale };

    explicit CSPopupSelect(std::string message, Type type = Type::Question);
    bool init() override;

    // Called after the popup has closed.
    std::function<void()> onTapYes, onTapNo, onTapClose;
    // On by default. When off, a tap on "yes" calls onTapYes at once and leaves the popup open, so "yes" can be tapped
    // again.
    void setEnableAutoClose(bool enabled) { _autoClose = enabled; }

    engine::Node* getCloseBtn() const { return engine::need(_window, "btn_close_node/btn_close"); }
    engine::Button* getLeftButton() const { return _left->getButton("//btn"); }
    engine::Button* getRightButton() const { return _right->getButton("//btn"); }
    // The labels of the buttons; "" keeps the current one.
    void setButtonImage(const std::string& left, const std::string& right);
    void setLeftButtonImage(const std::string& label) { _left->setBtnImage(label); }
    void setRightButtonImage(const std::string& label) { _right->setBtnImage(label); }
    void setButtonType(Type type);                 // gives the buttons the usual labels of that type
    void setButtonEnabled(bool left, bool right);  // false locks the button
    void setSalePrice(int price);                  // shows the price above the text
    void setPurchaseSaleCoinLimitText(const std::string& timesPerPlayer);  // how often a player may buy

protected:
    void addBtnEvent() override;

private:
    void addAnswers();                                            // adds the buttons
    void closeWithAnswer(const std::function<void()>& callback);  // calls back after closing, but only once
    void onTapYesButton();

    std::string _message;
    Type _type;
    engine::Node* _window = nullptr;
    CSBtn *_left = nullptr, *_right = nullptr;
    bool _autoClose = true, _answered = false;
};
