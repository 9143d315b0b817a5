#pragma once
#include "Module/UI/BasePopup.h"

class CSBtn;
namespace engine {
class TextField;
}

// The popup in which the player types a new name. It can be confirmed unless it is blank or banned.
class CSPopupRename : public BasePopup {
public:
    explicit CSPopupRename(std::string name) : BasePopup("popup_rename.csb"), _name(std::move(name)) {}
    bool init() override;
    std::function<void(const std::string& name)> onTapModify;
    void setMaxLength(int characters);

protected:
    void addBtnEvent() override;

private:
    bool isAllowed() const;
    void onReturn();

    std::string _name;  // the current name
    engine::TextField* _field = nullptr;
    CSBtn* _modify = nullptr;
};
