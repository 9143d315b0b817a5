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

// The menu that unfolds from a corner of nearly every screen: one button opens it, a tap beside it closes it. Above it
// stands a banner for the event or the casino that is open. It says which entry was tapped; where that leads is the
// screen's to know.
class CSMenu : public BaseCsb {
public:
    CSMenu() : BaseCsb("menu_3.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void(MenuBtn)> onTapBtn;
    std::function<void()> onTapOpen, onTapClose;  // it has begun to open or to close

    void showMenu();
    void hideMenu();
    bool isOpen() const { return _isOpen; }
    engine::Button* getBtnOpen() const { return getButton(static_cast<int>(MenuBtn::Menu)); }
    void setNewIcon();                   // marks the entries that hold something new
    void enableExchangeBtnIfPossible();  // dolls and medals can be exchanged in their own time

private:
    void initCsb();
    void addBtnEvent();
    void tapped(MenuBtn button);
    void setEventBanner();
    void setCasinoBanner();
    void setBanner(const std::string& picture, engine::Node* days);
    void showBanner();
    void showOtherEvent(bool isCasino);

    engine::Widget* _collision = nullptr;  // around the open menu
    SimpleCsb* _banner = nullptr;
    class CSBtnCasino* _casino = nullptr;
    class CSBtnHome* _home = nullptr;
    engine::Node* _days = nullptr;  // of the large banner
    class CSEventBanner* _otherEvent = nullptr;
    bool _isOpen = false, _isBannerShown = false;
};
