#pragma once
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/News/AnnounceService.h"

// The popup for one announcement: a text, a large picture, or the banners of an event and a gacha, with buttons that
// lead there. When it opens by itself, it has a box to check for not seeing it again.
class CSPopupMenuInfo : public BasePopup {
public:
    CSPopupMenuInfo(AnnounceDTO news, bool showNever);  // `showNever`: the popup has a "never again" box
    bool init() override;

    std::function<void()> onTapClose;  // called after the popup has closed
    std::function<void()> onTapGacha;
    std::function<void(int eventId)> onTapEvent;

protected:
    void addBtnEvent() override;

private:
    void setInfo();     // shows the text, and makes the window high enough for it
    void setBanners();  // shows the pictures of the event and the gacha
    void setButtonLabels();
    void addNeverBox();
    void onTapNever();
    void setNever();  // shows whether the "never again" box is checked
    void hideNeverBox();

    AnnounceDTO _news;
    bool _showNever;
    engine::Node* _window = nullptr;
    SimpleCsb* _never = nullptr;  // the "never again" box; null if the layout has none
};
