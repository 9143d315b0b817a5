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

// The global menu, which unfolds from a corner of nearly every screen. One button opens it, and a tap beside it closes
// it. Above it is a banner for the open event or the casino. It only reports which entry was tapped; the screen decides
// where that leads.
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
    void setNewIcon();                   // marks the entries that hold something new
    void enableExchangeBtnIfPossible();  // locks the button outside the exchange's period

private:
    void initCsb();
    void addBtnEvent();
    void tapped(MenuBtn button);
    void setEventBanner();
    void setCasinoBanner();
    void setBanner(const std::string& picture, engine::Node* days);
    void showBanner();
    void showOtherEvent(bool isCasino);

    engine::Widget* _collision = nullptr;  // the area around the open menu
    SimpleCsb* _banner = nullptr;
    class CSBtnCasino* _casino = nullptr;
    class CSBtnHome* _home = nullptr;
    engine::Node* _days = nullptr;  // the period label on the large banner
    class CSEventBanner* _otherEvent = nullptr;
    bool _isOpen = false, _isBannerShown = false;
    int _eventOfBanner = 0;  // 0: it is the casino's
};
