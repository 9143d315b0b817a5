#pragma once
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/News/AnnounceService.h"

// The popup for one announcement: a text, a large picture, or the banners of an event and a gacha, with buttons that
// lead there. When it opens by itself, it has a box to check for not seeing it again.
class CSPopupMenuInfo : public BasePopup {
public:
    // `showNever` tells whether the popup shows the "never again" box, if its layout has one.
    CSPopupMenuInfo(AnnounceDTO news, bool showNever);
    bool init() override;

    std::function<void()> onTapClose;  // called after the popup has closed
    std::function<void()> onTapGacha;
    std::function<void(int eventId)> onTapEvent;

protected:
    void addBtnEvent() override;

private:
    void setInfo();
    void setBanners();
    void setButtonLabels();
    void setNever();

    AnnounceDTO _news;
    bool _showNever;
    engine::Node* _window = nullptr;
    SimpleCsb* _never = nullptr;  // the "never again" box; null if the layout has none
};
