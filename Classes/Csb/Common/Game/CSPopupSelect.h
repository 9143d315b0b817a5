#pragma once
#include "Csb/Common/Game/CSBtn.h"
#include "Module/UI/BasePopup.h"

// The game's yes/no popup: a text, "no" on the left, "yes" on the right, and a close button. Only the first tap counts.
class CSPopupSelect : public BasePopup {
public:
    enum class Type {
        Question,
        WithIcon,
        OneButton,  // has only the button "yes"
        CoinSale    // asks whether to buy coins that are on sale
    };

    explicit CSPopupSelect(std::string message, Type type = Type::Question);
    bool init() override;

    // Called when the popup has closed after a tap on "yes", "no" or the close button. After setEnableAutoClose(false),
    // a tap on "yes" calls onTapYes at once, and the player can tap "yes" again.
    std::function<void()> onTapYes, onTapNo, onTapClose;
    void setEnableAutoClose(bool enabled) { _closesOnYes = enabled; }  // false: a tap on "yes" leaves the popup open

    engine::Node* getCloseBtn() const { return engine::need(_window, "btn_close_node/btn_close"); }
    engine::Button* getLeftButton() const { return _noButton->getButton("//btn"); }
    engine::Button* getRightButton() const { return _yesButton->getButton("//btn"); }
    // Changes the labels of the buttons to these picture files; "" keeps the current label.
    void setButtonImage(const std::string& left, const std::string& right);
    void setLeftButtonImage(const std::string& label) { _noButton->setBtnImage(label); }
    void setRightButtonImage(const std::string& label) { _yesButton->setBtnImage(label); }
    void setButtonType(Type type);                 // gives the buttons the usual labels of this type
    void setButtonEnabled(bool left, bool right);  // locks the buttons whose value is false
    void setSalePrice(int price);                  // shows the price above the text
    void setPurchaseSaleCoinLimitText(const std::string& timesPerPlayer);  // writes how often a player may buy this

protected:
    void addBtnEvent() override;

private:
    void addAnswerButtons();  // adds "no" and "yes", or only "yes"
    void closeAndCall(const std::function<void()>& callback);
    void answerYes();  // calls onTapYes, but first closes the popup if _closesOnYes is set

    std::string _message;
    Type _type;
    engine::Node* _window = nullptr;
    CSBtn *_noButton = nullptr, *_yesButton = nullptr;
    bool _closesOnYes = true;  // whether a tap on "yes" closes the popup
    bool _isAnswered = false;  // true after the tap that closes the popup: further taps are ignored
};
