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

// The global menu, which unfolds from a corner of nearly every screen. A button opens and closes it, and a tap beside
// it closes it, too. Above the menu is a large banner for the open event or the casino. The menu only reports which
// entry was tapped; the screen decides where that leads.
class CSMenu : public BaseCsb {
public:
    CSMenu() : BaseCsb("menu_3.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void(MenuBtn)> onTapBtn;
    std::function<void()> onTapOpen, onTapClose;  // called when opening or closing begins

    void showMenu();
    void hideMenu();
    bool isOpen() const { return _isOpen; }
    engine::Button* getBtnOpen() const { return getButton("//btn_menu"); }
    void setNewIcon();                   // marks the entries that lead to something new
    void enableExchangeBtnIfPossible();  // locks the button while the exchange is closed

private:
    void initCsb();
    void addBtnEvent();
    void onTapEntry(MenuBtn button);
    void setEventBanner();
    void setCasinoBanner();
    void setBanner(const std::string& picture, engine::Node* periodLabel);
    void showBanners();
    void showSmallBanner(bool isCasinoOpen);

    engine::Widget* _collision = nullptr;  // the area around the open menu
    SimpleCsb* _largeBanner = nullptr;
    engine::Node* _periodLabel = nullptr;  // on the large banner
    int _eventOfLargeBanner = 0;           // 0: it is the casino's
    class CSEventBanner* _smallBanner = nullptr;
    class CSBtnCasino* _casinoButton = nullptr;
    class CSBtnHome* _homeButton = nullptr;
    bool _isOpen = false, _isLargeBannerShown = false;
};
