#pragma once
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/News/AnnounceService.h"

// The popup for one piece of news: a text, a large picture, or the banners of an event and a gacha, with buttons that
// lead to these. When the game opens the popup by itself, the player can tick a box, "never show this again".
class CSPopupMenuInfo : public BasePopup {
public:
    CSPopupMenuInfo(AnnounceDTO news, bool showNever);  // `showNever`: whether to show the "never again" box
    bool init() override;

    std::function<void()> onTapClose;  // called when a tap on the close button has closed the popup
    std::function<void()> onTapGacha;
    std::function<void(int eventId)> onTapEvent;

protected:
    void addBtnEvent() override;

private:
    void setInfo();                // shows the text, and makes the window high enough for it
    void showBanners();            // shows the pictures of the event and the gacha
    void setButtonLabels();        // labels the buttons that lead to the event and the gacha
    void addNeverShowAgainBox();   // adds the box "never show this again", if the layout has one
    void onTapNever();             // ticks the "never again" box or clears it, for a tap on the box
    void setNever();               // updates the tick in the "never again" box
    void hideNeverShowAgainBox();  // hides the "never again" box, and reduces the window's height

    AnnounceDTO _news;
    bool _showNever;
    engine::Node* _window = nullptr;
    SimpleCsb* _neverShowAgainBox = nullptr;  // null if the layout has none
};
