#include "Csb/Common/Game/CSMenu.h"
#include "Csb/Common/Casino/CSBtnCasino.h"
#include "Csb/Common/Event/CSEventBanner.h"
#include "Csb/Common/Event/CSEventDayBanner.h"
#include "Csb/Common/Game/CSBtnHome.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "SceneManager.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Event/EventService.h"
#include "Service/News/NotiService.h"
#include "Service/Server/ResourceDownloadService.h"
#include "engine/io/Files.h"
#include <functional>

using namespace engine;

namespace {

constexpr const char* bannerButton = "//Button_1";

struct Entry {
    MenuBtn key;
    const char* path;
    bool (NotiService::*hasNew)() const = nullptr;  // returns whether to mark the entry as new; null: never marks it
    bool (*isOpen)() = [] { return true; };  // whether the entry leads somewhere; if not, a tap only closes the menu
};
constexpr Entry entries[] = {
    // indexed by MenuBtn
    {MenuBtn::Menu, "//btn_menu"},
    {MenuBtn::Notice, "//btn_notice", &NotiService::hasNewAnnounceInfo},
    {MenuBtn::Gift, "//btn_gift", &NotiService::hasNewGiftBoxInfo},
    {MenuBtn::Story, "//btn_story", &NotiService::hasNewStoryInfo},
    {MenuBtn::Shop, "//btn_shop", &NotiService::hasNewShopInfo},
    {MenuBtn::Clothes, "//btn_clothes", &NotiService::hasNewClothesInfo},
    {MenuBtn::Album, "//btn_album"},
    {MenuBtn::AR, "//btn_AR", &NotiService::hasNewArInfo},
    {MenuBtn::Exchange, "//btn_ClearingHouse", nullptr, [] { return casino()->isInExchangeTerm(); }},
    {MenuBtn::Setting, "//btn_Config"},
    {MenuBtn::Banner, bannerButton, nullptr,
     [] { return events()->isLatestEventMapOpen() || casino()->isInCasinoTerm(); }},
    {MenuBtn::Casino, "//btn_casino", nullptr, [] { return casino()->isInCasinoTerm(); }},
    {MenuBtn::Home, "//btn_home"},
    {MenuBtn::Map, "//btn_Map"},
};

}  // namespace

// Builds the menu, which is folded up at first. Only the button that opens it is visible.
bool CSMenu::init() {
    BaseCsb::init();
    initCsb();
    addBtnEvent();
    if (events()->isLatestEventMapOpen()) setEventBanner();
    setNewIcon();                   // marks the entries that lead to something new
    enableExchangeBtnIfPossible();  // locks the button to the medal exchange while the exchange is closed
    return true;
}

// The layout leaves room for a footer below these buttons. On a screen without a footer, moves the buttons down.
static void moveButtonsDown(Node* menu) {
    constexpr float footerHeight = 50;
    for (const char* name : {"btn_menu", "btn_Map", "node_btn_home", "node_btn_casino"}) {
        Node* button = need(menu, name);
        button->setY(button->position().y - footerHeight);
    }
}

// Adds the banners and the buttons around the menu.
void CSMenu::initCsb() {
    Node* menu = need(getCsb(), "BG_menu");
    const bool hasFooter = scenes()->isInHome();  // only the board and the rooms have a footer
    if (!hasFooter) moveButtonsDown(menu);        // to where the footer would be
    _largeBanner = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_menu"), "eve_menu.csb");
    _casinoButton = addPart<CSBtnCasino>(this, need(menu, "node_btn_casino"));
    _homeButton = addPart<CSBtnHome>(this, need(menu, "node_btn_home"));
    _smallBanner = addPart<CSEventBanner>(this, need(menu, "node_eve_gacha_banner"), CSEventBanner::Type::Menu);
    _smallBanner->hide();  // the banner appears when the menu opens
}

// Connects the entries to what they open. A tap beside the menu closes the menu.
void CSMenu::addBtnEvent() {
    for (const Entry& entry : entries) addButton(entry.path, [this, key = entry.key] { handleTap(key); });
    getButton(bannerButton)->setTouchEnabled(false);  // until the menu opens

    _touchBlocker = need<Widget>(getCsb(), "collision");  // covers the screen beside the menu
    _touchBlocker->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended && _isOpen) hideMenu();
    });
    _touchBlocker->setTouchEnabled(false);  // until the menu opens
}

void CSMenu::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::updateMenuNewIcon, [this] { setNewIcon(); });
    listen(GameEvent::charaCameToRoom, [this](bool isWaiting) { _homeButton->setVisitorWaiting(isWaiting); });
}

static void markAsNew(Button* button, bool isNew) { need(button, "exclamation")->setVisible(isNew); }

// Called for a tap on any button of the menu.
void CSMenu::handleTap(MenuBtn button) {
    if (button == MenuBtn::Menu) {
        toggleMenu();
    } else if (!isEntryOpen(button)) {  // the event or the casino has closed since the menu was opened
        hideMenu();
    } else {
        if (button == MenuBtn::Gift) markAsNew(getButton("//btn_gift"), false);  // the player now sees the new gifts
        notify(onTapBtn, button);  // the screen that owns this menu opens the chosen entry
    }
}

void CSMenu::toggleMenu() {
    if (_isOpen)
        hideMenu();
    else
        showMenu();
}

// Returns whether a tap on the entry still leads somewhere: an event, the casino or the exchange may have closed since
// the menu was opened.
bool CSMenu::isEntryOpen(MenuBtn button) const {
    const bool showsOtherEvent = _eventOfLargeBanner != events()->getOpenEventId();
    if (button == MenuBtn::Banner && showsOtherEvent) return false;
    return entries[static_cast<int>(button)].isOpen();
}

// Marks the entries that lead to something new. The button that opens the menu is marked when at least one entry is.
void CSMenu::setNewIcon() {
    bool isAnyNew = false;
    for (const Entry& entry : entries) {
        if (!entry.hasNew) continue;
        const bool isNew = std::invoke(entry.hasNew, game()->getNotiSvc());
        markAsNew(getButton(entry.path), isNew);
        if (isNew) isAnyNew = true;
    }
    markAsNew(getBtnOpen(), isAnyNew);
}

void CSMenu::enableExchangeBtnIfPossible() {
    auto* button = getButtonWick("//btn_ClearingHouse");
    if (casino()->isInExchangeTerm())
        button->unlock();
    else
        button->lock(/*showsLockedPicture=*/true);
}

// ---- Opening and closing ----

// Unfolds the menu, and updates what it shows. The player cannot close the menu before it has unfolded.
void CSMenu::showMenu() {
    getBtnOpen()->setTouchEnabled(false);
    _touchBlocker->setTouchEnabled(true);  // keeps taps from the screen below, until hideMenu() has folded the menu up
    playAnimation("menu_in", [this] {
        _isOpen = true;
        getBtnOpen()->setTouchEnabled(true);
    });
    updateBanners();
    notify(onTapOpen);
    enableExchangeBtnIfPossible();  // locks the button to the medal exchange while the exchange is closed
}

// Folds the menu up, and hides the banners. When that is done, the player can use the screen below, and open the menu
// again.
void CSMenu::hideMenu() {
    _isOpen = false;
    for (Button* button : {getBtnOpen(), getButton(bannerButton)}) button->setTouchEnabled(false);
    playAnimation("menu_out", [this] {
        _touchBlocker->setTouchEnabled(false);
        getBtnOpen()->setTouchEnabled(true);
    });
    if (_isLargeBannerShown) _largeBanner->playAnimation("out");
    _isLargeBannerShown = false;
    _smallBanner->fadeOut();
    notify(onTapClose);
}

// ---- Banners ----

// Called each time the menu opens. The large banner leads to the open event or, when no event is open, to the casino.
void CSMenu::updateBanners() {
    const bool isEventOpen = events()->isLatestEventMapOpen();
    const bool isCasinoOpen = casino()->isInCasinoTerm();
    // While an event is open, the large banner leads to the event, so the casino needs a button of its own.
    setCasinoButtonVisible(/*isVisible=*/isEventOpen && isCasinoOpen);
    updateSmallBanner();
    if (isEventOpen || isCasinoOpen) showLargeBanner(isEventOpen);
}

// Shows the open event or, when no event is open, the casino.
void CSMenu::showLargeBanner(bool isEventOpen) {
    if (isEventOpen)
        setEventBanner();
    else
        setCasinoBanner();
    _isLargeBannerShown = true;
    _eventOfLargeBanner = events()->getOpenEventId();  // 0 when the banner leads to the casino
    _largeBanner->playAnimation("in");
    getButton(bannerButton)->setTouchEnabled(true);
}

// Shows or hides the button beside the large banner. An animation draws attention to the button until the player has
// played in the casino for the first time.
void CSMenu::setCasinoButtonVisible(bool isVisible) {
    _casinoButton->setBtnEnable(isVisible);
    const bool shouldAttractPlayer = isVisible && !casino()->hasPlayedCasino();
    if (shouldAttractPlayer) _casinoButton->loopAnimation("wait");
}

// The small banner leads to an event that is over, but whose rewards can still be collected. While the casino is
// closed, the banner stays hidden even if there is such an event.
void CSMenu::updateSmallBanner() {
    const int endedEvent = events()->getEventIdDisplayedInMenu();  // 0 if there is no ended event to advertise
    if (casino()->isInCasinoTerm() && endedEvent != 0)
        _smallBanner->showEndedEvent(endedEvent);
    else
        _smallBanner->hide();
}

void CSMenu::setEventBanner() {
    const EventBaseEntity event = events()->getEventInfo(events()->getOpenEventId());
    setLargeBanner(event.banner_image, make<CSEventDayBanner>(event, need(getCsb(), "//node_eve_Day_banner")));
}

// Shows the casino's picture on the large banner, with a label that says how long the casino is open.
void CSMenu::setCasinoBanner() {
    constexpr const char *outlineColor = "e70707", *titleColor = "FFFFFF", *periodColor = "FFFC00";
    const auto terms = casino()->getCurrTermInfoList();
    if (terms.empty()) return;  // the casino has closed this very moment
    Node* layoutNode = need(getCsb(), "//node_eve_Day_banner");
    auto* label = make<CSEventDayBanner>(terms.front(), outlineColor, titleColor, periodColor, layoutNode);
    setLargeBanner("bnl_casino_001.png", label);
}

// Shows a picture on the large banner, and a label with the period of the event or the casino. If the phone lacks the
// picture, shows a default picture without a label.
void CSMenu::setLargeBanner(const std::string& picture, BaseCsb* periodLabel) {
    if (_periodLabel) _periodLabel->removeFromParent();
    _periodLabel = periodLabel;
    addChild(periodLabel);
    const std::string wantedFile = "banner_l/" + picture;
    const bool hasPicture = !picture.empty() && fileExists(wantedFile);
    if (!hasPicture) {
        // Downloads the file at the game's next start.
        game()->getResourceDownloadSvc()->scheduleDownloadIfInPack(wantedFile);
    }
    const std::string file = hasPicture ? wantedFile : "bnl_e_000.png";
    getButton(bannerButton)->setPictures(file, /*pressed=*/file);
    periodLabel->getCsb()->setVisible(hasPicture);
}
