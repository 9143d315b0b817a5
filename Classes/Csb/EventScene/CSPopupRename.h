#pragma once
#include "Module/UI/BasePopup.h"

class CSBtn;
namespace engine {
class TextField;
}

// The player types a new name, which cannot be confirmed while it is blank or banned.
class CSPopupRename : public BasePopup {
public:
    explicit CSPopupRename(std::string name) : BasePopup("popup_rename.csb"), _name(std::move(name)) {}
    bool init() override;
    std::function<void(const std::string& name)> onTapModify;
    void setMaxLength(int characters);

protected:
    void addBtnEvent() override;

private:
    void addAnswerButtons();
    bool isNameAllowed() const;
    void updateConfirmButton();
    void onTypingEnded();

    std::string _name;
    engine::TextField* _field = nullptr;
    CSBtn* _confirm = nullptr;
};
