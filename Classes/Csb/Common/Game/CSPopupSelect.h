#pragma once
#include "Csb/Common/Game/CSBtn.h"
#include "Module/UI/BasePopup.h"

// A question with "no", "yes" and a close button. Only the first tap counts.
class CSPopupSelect : public BasePopup {
public:
    enum class Type {
        Question,
        WithIcon,
        OneButton,  // only "yes"
        CoinSale
    };

    explicit CSPopupSelect(std::string message, Type type = Type::Question);
    bool init() override;

    // Called when the popup has closed. After setEnableAutoClose(false), "yes" calls onTapYes at once, leaves the popup
    // open, and can be tapped again.
    std::function<void()> onTapYes, onTapNo, onTapClose;
    void setEnableAutoClose(bool enabled) { _closesOnYes = enabled; }

    engine::Node* getCloseBtn() const { return engine::need(_window, "btn_close_node/btn_close"); }
    engine::Button* getLeftButton() const { return _noButton->getButton("//btn"); }
    engine::Button* getRightButton() const { return _yesButton->getButton("//btn"); }
    // "" keeps the current label.
    void setButtonImage(const std::string& left, const std::string& right);
    void setLeftButtonImage(const std::string& label) { _noButton->setBtnImage(label); }
    void setRightButtonImage(const std::string& label) { _yesButton->setBtnImage(label); }
    void setButtonType(Type type);  // changes only the labels
    void setButtonEnabled(bool left, bool right);
    void setSalePrice(int price);
    void setPurchaseSaleCoinLimitText(const std::string& timesPerPlayer);

protected:
    void addBtnEvent() override;

private:
    void addAnswerButtons();
    void closeAndCall(const std::function<void()>& callback);
    void answerYes();

    std::string _message;
    Type _type;
    engine::Node* _window = nullptr;
    CSBtn *_noButton = nullptr, *_yesButton = nullptr;
    bool _closesOnYes = true;
    bool _isAnswered = false;
};
