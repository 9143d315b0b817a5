#pragma once
#include "Module/UI/BasePopup.h"

// A present with its name and description.
class CSPopupAlbum03 : public BasePopup {
public:
    CSPopupAlbum03() : BasePopup("popup_album_03.csb") {}
    void updateView(const std::string& title, const std::string& text, const std::string& picture);

protected:
    void addBtnEvent() override;
};
