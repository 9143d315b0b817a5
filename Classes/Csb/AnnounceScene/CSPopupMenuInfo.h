#pragma once
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/News/AnnounceService.h"

// One piece of news: a text, a large picture, or the banners of an event and a gacha, with buttons that lead there.
// When the game opens the popup by itself, the player can tick "never show this again".
class CSPopupMenuInfo : public BasePopup {
public:
    CSPopupMenuInfo(AnnounceDTO news, bool showNever);
    bool init() override;

    std::function<void()> onTapClose;  // when the popup has closed
    std::function<void()> onTapGacha;
    std::function<void(int eventId)> onTapEvent;

protected:
    void addBtnEvent() override;

private:
    void setInfo();
    void showBanners();
    void setButtonLabels();
    void addNeverShowAgainBox();
    void onTapNever();
    void setNever();
    void hideNeverShowAgainBox();

    AnnounceDTO _news;
    bool _showNever;
    engine::Node* _window = nullptr;
    SimpleCsb* _neverShowAgainBox = nullptr;  // null if the layout has none
};
