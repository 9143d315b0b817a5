#pragma once
#include "Module/UI/BasePopup.h"

class CSBtn;
namespace engine {
class TextField;
}

// The popup in which the player types a new name. The button that confirms it is locked while the name is blank or
// banned.
class CSPopupRename : public BasePopup {
public:
    explicit CSPopupRename(std::string name) : BasePopup("popup_rename.csb"), _name(std::move(name)) {}
    bool init() override;
    std::function<void(const std::string& name)> onTapModify;
    void setMaxLength(int characters);  // of the new name

protected:
    void addBtnEvent() override;

private:
    void addAnswers();
    bool isNameAllowed() const;
    void updateConfirmButton();  // locks it while the typed name is not allowed
    void onTypingEnded();        // clears a name that is not allowed

    std::string _name;  // the current name
    engine::TextField* _field = nullptr;
    CSBtn* _modify = nullptr;
};
