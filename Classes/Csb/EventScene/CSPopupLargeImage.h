#pragma once
#include "Module/UI/BasePopup.h"

class CSPopupLargeImage : public BasePopup {
public:
    explicit CSPopupLargeImage(std::string picture) : BasePopup("popup_event.csb"), _picture(std::move(picture)) {}
    explicit CSPopupLargeImage(int eventId);  // the rules of this event
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    std::string _picture;
};
