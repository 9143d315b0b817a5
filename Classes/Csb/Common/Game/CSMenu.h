#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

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

// The menu on nearly every screen, with a banner for the open event or casino. The screen decides where a tap leads.
class CSMenu : public BaseCsb {
public:
    CSMenu() : BaseCsb("menu_3.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void(MenuBtn)> onTapBtn;
    std::function<void()> onTapOpen, onTapClose;  // when the menu begins to open or close, even without a tap

    void showMenu();
    void hideMenu();
    bool isOpen() const { return _isOpen; }
    engine::Button* getBtnOpen() const { return getButton("//btn_menu"); }
    void setNewIcon();
    void enableExchangeBtnIfPossible();

private:
    void initCsb();
    void addBtnEvent();
    void handleTap(MenuBtn button);
    bool isEntryOpen(MenuBtn button) const;
    void toggleMenu();
    void setEventBanner();
    void setCasinoBanner();
    void setLargeBanner(const std::string& picture, BaseCsb* periodLabel);
    void updateBanners();
    void showLargeBanner(bool isEventOpen);
    void setCasinoButtonVisible(bool isVisible);
    void updateSmallBanner();

    engine::Widget* _touchBlocker = nullptr;  // covers the screen around the open menu
    SimpleCsb* _largeBanner = nullptr;
    engine::Node* _periodLabel = nullptr;  // says when the event or casino is open
    int _eventOfLargeBanner = 0;           // 0 for the casino
    class CSEventBanner* _smallBanner = nullptr;
    class CSBtnCasino* _casinoButton = nullptr;
    class CSBtnHome* _homeButton = nullptr;
    bool _isOpen = false;  // false while the menu still opens or closes
    bool _isLargeBannerShown = false;
};
