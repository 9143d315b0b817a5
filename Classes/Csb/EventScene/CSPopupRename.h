#pragma once
#include "Module/UI/BasePopup.h"

class CSBtn;
namespace engine {
class TextField;
}

// The popup in which the player types a new name. The button that confirms the name is locked while the name is blank
// or banned.
class CSPopupRename : public BasePopup {
public:
    explicit CSPopupRename(std::string name) : BasePopup("popup_rename.csb"), _name(std::move(name)) {}
    bool init() override;
    std::function<void(const std::string& name)> onTapModify;  // called with the confirmed name
    void setMaxLength(int characters);                         // limits the length of the new name

protected:
    void addBtnEvent() override;

private:
    void addAnswerButtons();     // adds the buttons to cancel and to confirm
    bool isNameAllowed() const;  // returns false if the typed name is blank or banned
    void updateConfirmButton();  // locks the confirm button while the typed name is not allowed
    void onTypingEnded();        // clears the typed name if it is not allowed

    std::string _name;  // the name that the player has now
    engine::TextField* _field = nullptr;
    CSBtn* _confirm = nullptr;
};
