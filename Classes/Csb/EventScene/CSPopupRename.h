#pragma once
#include "Module/UI/BasePopup.h"

class CSBtn;
namespace engine {
class TextField;
}

// Lets the player type a new name. It can be taken once it is finished, and is none that nobody may have.
class CSPopupRename : public BasePopup {
public:
    explicit CSPopupRename(std::string name) : BasePopup("popup_rename.csb"), _name(std::move(name)) {}
    bool init() override;
    std::function<void(const std::string& name)> onTapModify;
    void setMaxLength(int characters);

protected:
    void addBtnEvent() override;

private:
    void onReturn();

    std::string _name;  // the present one
    engine::TextField* _field = nullptr;
    CSBtn* _modify = nullptr;
};
