#pragma once
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/News/AnnounceService.h"

// One piece of news: a text, banners of an event and a gacha with the ways there, or a large picture. Where it pops up
// by itself, the player can ask not to see it again.
class CSPopupMenuInfo : public BasePopup {
public:
    CSPopupMenuInfo(AnnounceDTO news, bool showNever);
    bool init() override;
    static bool canShow(const AnnounceDTO& news);  // its kind is one that this app knows

    std::function<void()> onTapClose;  // when it has left
    std::function<void()> onTapGacha;
    std::function<void(int eventId)> onTapEvent;

protected:
    void addBtnEvent() override;

private:
    void setInfo();
    void setBanners();
    void setButtonLabels();
    void updateBaseHeight(float growth);
    void setNever();

    AnnounceDTO _news;
    bool _showNever;
    engine::Node* _window = nullptr;
    SimpleCsb* _never = nullptr;  // a layout may do without
};
