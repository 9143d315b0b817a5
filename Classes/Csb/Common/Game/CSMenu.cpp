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
    bool (NotiService::*hasNew)() const = nullptr;  // null: never marked as new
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

bool CSMenu::init() {
    BaseCsb::init();
    initCsb();  // adds the banners and buttons that have layouts of their own
    addBtnEvent();
    if (events()->isLatestEventMapOpen()) setEventBanner();
    setNewIcon();
    enableExchangeBtnIfPossible();  // while the medal exchange is open
    return true;
}

// For screens without a footer: the buttons take the room that the layout leaves for it.
static void moveButtonsDown(Node* menu) {
    constexpr float footerHeight = 50;
    for (const char* name : {"btn_menu", "btn_Map", "node_btn_home", "node_btn_casino"}) {
        Node* button = need(menu, name);
        button->setY(button->position().y - footerHeight);
    }
}

void CSMenu::initCsb() {
    Node* menu = need(getCsb(), "BG_menu");
    const bool hasFooter = scenes()->isInHome();  // only the board and the rooms have a footer
    if (!hasFooter) moveButtonsDown(menu);
    _largeBanner = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_menu"), "eve_menu.csb");
    _casinoButton = addPart<CSBtnCasino>(this, need(menu, "node_btn_casino"));
    _homeButton = addPart<CSBtnHome>(this, need(menu, "node_btn_home"));
    _smallBanner = addPart<CSEventBanner>(this, need(menu, "node_eve_gacha_banner"), CSEventBanner::Type::Menu);
    _smallBanner->hide();  // until the menu opens
}

// Called once, while the menu is still folded up. Later, a tap beside the open menu closes it.
void CSMenu::addBtnEvent() {
    for (const Entry& entry : entries) addButton(entry.path, [this, key = entry.key] { handleTap(key); });
    getButton(bannerButton)->setTouchEnabled(false);  // the large banner; showLargeBanner() enables it

    _touchBlocker = need<Widget>(getCsb(), "collision");  // covers the screen behind the open menu
    _touchBlocker->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended && _isOpen) hideMenu();
    });
    _touchBlocker->setTouchEnabled(false);  // until showMenu()
}

void CSMenu::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::updateMenuNewIcon, [this] { setNewIcon(); });
    listen(GameEvent::charaCameToRoom, [this](bool isWaiting) { _homeButton->setVisitorWaiting(isWaiting); });
}

static void markAsNew(Button* button, bool isNew) { need(button, "exclamation")->setVisible(isNew); }

void CSMenu::handleTap(MenuBtn button) {
    if (button == MenuBtn::Menu) {
        toggleMenu();
    } else if (!isEntryOpen(button)) {  // what the entry leads to has closed since the menu was opened
        hideMenu();
    } else {
        if (button == MenuBtn::Gift) markAsNew(getButton("//btn_gift"), false);  // the player now sees the new gifts
        notify(onTapBtn, button);
    }
}

void CSMenu::toggleMenu() {
    if (_isOpen)
        hideMenu();
    else
        showMenu();
}

bool CSMenu::isEntryOpen(MenuBtn button) const {
    const bool showsOtherEvent = _eventOfLargeBanner != events()->getOpenEventId();
    if (button == MenuBtn::Banner && showsOtherEvent) return false;
    return entries[static_cast<int>(button)].isOpen();
}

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

void CSMenu::showMenu() {
    getBtnOpen()->setTouchEnabled(false);
    _touchBlocker->setTouchEnabled(true);  // keeps taps from the screen behind the menu
    playAnimation("menu_in", [this] {
        _isOpen = true;
        getBtnOpen()->setTouchEnabled(true);
    });
    updateBanners();
    notify(onTapOpen);
    enableExchangeBtnIfPossible();
}

void CSMenu::hideMenu() {
    _isOpen = false;
    // `bannerButton` is the large banner, which works only in the open menu: showLargeBanner() enables it again.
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

void CSMenu::updateBanners() {
    const bool isEventOpen = events()->isLatestEventMapOpen();
    const bool isCasinoOpen = casino()->isInCasinoTerm();
    // The large banner is for the open event, or else for the casino. If both are open, the casino gets a button.
    setCasinoButtonVisible(/*isVisible=*/isEventOpen && isCasinoOpen);
    updateSmallBanner();
    if (isEventOpen || isCasinoOpen) showLargeBanner(isEventOpen);
}

void CSMenu::showLargeBanner(bool isEventOpen) {
    if (isEventOpen)
        setEventBanner();
    else
        setCasinoBanner();
    _isLargeBannerShown = true;
    _eventOfLargeBanner = events()->getOpenEventId();
    _largeBanner->playAnimation("in");
    getButton(bannerButton)->setTouchEnabled(true);
}

void CSMenu::setCasinoButtonVisible(bool isVisible) {
    _casinoButton->setBtnEnable(isVisible);
    const bool shouldAttractPlayer = isVisible && !casino()->hasPlayedCasino();
    if (shouldAttractPlayer) _casinoButton->loopAnimation("wait");
}

// The small banner leads to the rewards of an event that is over.
void CSMenu::updateSmallBanner() {
    const int endedEvent = events()->getEventIdDisplayedInMenu();
    if (casino()->isInCasinoTerm() && endedEvent != 0)
        _smallBanner->showEndedEvent(endedEvent);
    else
        _smallBanner->hide();
}

void CSMenu::setEventBanner() {
    const EventBaseEntity event = events()->getEventInfo(events()->getOpenEventId());
    setLargeBanner(event.banner_image, make<CSEventDayBanner>(event, need(getCsb(), "//node_eve_Day_banner")));
}

void CSMenu::setCasinoBanner() {
    constexpr const char *outlineColor = "e70707", *titleColor = "FFFFFF", *periodColor = "FFFC00";
    const auto terms = casino()->getCurrTermInfoList();
    if (terms.empty()) return;  // the casino has closed this very moment
    Node* layoutNode = need(getCsb(), "//node_eve_Day_banner");
    auto* label = make<CSEventDayBanner>(terms.front(), outlineColor, titleColor, periodColor, layoutNode);
    setLargeBanner("bnl_casino_001.png", label);
}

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
    // The substitute is a general picture: it names no event, and so shows no period.
    const std::string file = hasPicture ? wantedFile : "bnl_e_000.png";
    getButton(bannerButton)->setPictures(file, /*pressed=*/file);
    periodLabel->getCsb()->setVisible(hasPicture);
}
