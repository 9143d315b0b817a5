#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The entries of the global menu.
enum class MenuBtn {
    Menu,
    Notice,
    Gift,
    Story,
    Shop,
    Clothes,
    Album,
    AR,
    Exchange,
    Setting,
    Banner,
    Casino,
    Home,
    Map
};

// The global menu, which unfolds from a corner of nearly every screen. A button opens and closes the menu, and a tap
// beside the menu closes it, too. Above the menu is a large banner for the open event or the casino. The menu only
// reports which entry was tapped, and the screen decides where the entry leads.
class CSMenu : public BaseCsb {
public:
    CSMenu() : BaseCsb("menu_3.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void(MenuBtn)> onTapBtn;
    std::function<void()> onTapOpen, onTapClose;  // called when opening or closing begins

    void showMenu();  // unfolds the menu, and updates its banners
    void hideMenu();  // folds the menu up, and hides its banners
    bool isOpen() const { return _isOpen; }
    engine::Button* getBtnOpen() const { return getButton("//btn_menu"); }  // the button that opens and closes the menu
    void setNewIcon();                   // marks the entries that lead to something new
    void enableExchangeBtnIfPossible();  // locks the entry for the casino's medal exchange while the exchange is closed

private:
    void initCsb();                          // adds the banners and the buttons beside the menu
    void addBtnEvent();                      // says what a tap on each button does
    void handleTap(MenuBtn button);          // opens or closes the menu, or reports the tapped entry by onTapBtn
    bool isEntryOpen(MenuBtn button) const;  // returns false if what the entry leads to has closed
    void toggleMenu();
    void setEventBanner();   // makes the large banner lead to the open event
    void setCasinoBanner();  // makes the large banner lead to the casino
    void setLargeBanner(const std::string& picture, BaseCsb* periodLabel);  // shows this picture and label
    void updateBanners();                    // shows banners for what is open now; called each time the menu opens
    void showLargeBanner(bool isEventOpen);  // shows the banner of the event or, if false, of the casino
    void setCasinoButtonVisible(bool isVisible);
    void updateSmallBanner();  // shows or hides the small banner, which leads to the rewards of an event that is over

    engine::Widget* _touchBlocker = nullptr;  // covers the screen around the open menu, and blocks touches there
    SimpleCsb* _largeBanner = nullptr;
    engine::Node* _periodLabel = nullptr;  // the large banner's text about when the event or casino is open
    int _eventOfLargeBanner = 0;           // the id of the event to which the large banner leads; 0 for the casino
    class CSEventBanner* _smallBanner = nullptr;
    class CSBtnCasino* _casinoButton = nullptr;
    class CSBtnHome* _homeButton = nullptr;
    bool _isOpen = false;  // true when the menu has unfolded, until it begins to fold up
    bool _isLargeBannerShown = false;
};
