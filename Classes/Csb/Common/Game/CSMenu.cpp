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

using namespace engine;

namespace {

constexpr const char* bannerButton = "//Button_1";

struct Entry {
    MenuBtn key;
    const char* path;
    bool (NotiService::*hasNew)() const = nullptr;
    bool (*isOpen)() = [] { return true; };
};
// In the order of their keys.
constexpr Entry entries[] = {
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
    initCsb();
    addBtnEvent();
    if (events()->isLatestEventMapOpen()) setEventBanner();
    setNewIcon();
    enableExchangeBtnIfPossible();
    return true;
}

void CSMenu::initCsb() {
    // Screens other than the home screens have no footer, so the buttons move down to the edge.
    constexpr float footer = 50;
    Node* menu = need(getCsb(), "BG_menu");
    if (!scenes()->isInHome())
        for (const char* name : {"btn_menu", "btn_Map", "node_btn_home", "node_btn_casino"})
            need(menu, name)->setY(need(menu, name)->position().y - footer);
    _banner = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_menu"), "eve_menu.csb");
    _casino = addPart<CSBtnCasino>(this, need(menu, "node_btn_casino"));
    _home = addPart<CSBtnHome>(this, need(menu, "node_btn_home"));
    _otherEvent = addPart<CSEventBanner>(this, need(menu, "node_eve_gacha_banner"), CSEventBanner::Type::Menu);
    _otherEvent->hide();
}

void CSMenu::addBtnEvent() {
    for (const Entry& entry : entries) addButton(entry.path, [this, key = entry.key] { tapped(key); });
    getButton(bannerButton)->setTouchEnabled(false);
    _collision = need<Widget>(getCsb(), "collision");
    _collision->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended && _isOpen) hideMenu();
    });
    _collision->setTouchEnabled(false);
}

void CSMenu::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::updateMenuNewIcon, [this] { setNewIcon(); });
    listen(GameEvent::charaCameToRoom, [this](bool isWaiting) { _home->setVisitorWaiting(isWaiting); });
}

void CSMenu::tapped(MenuBtn button) {
    if (button == MenuBtn::Menu) return _isOpen ? hideMenu() : showMenu();
    // It may have closed while the menu was open, which then folds up and no longer offers it.
    const bool isBannerOutdated = button == MenuBtn::Banner && _eventOfBanner != events()->getOpenEventId();
    if (isBannerOutdated || !entries[static_cast<int>(button)].isOpen()) return hideMenu();
    if (button == MenuBtn::Gift) need(getButton("//btn_gift"), "exclamation")->setVisible(false);
    notify(onTapBtn, button);
}

// The menu's own button is marked when anything in it is new.
void CSMenu::setNewIcon() {
    auto mark = [](Button* button, bool isNew) { need(button, "exclamation")->setVisible(isNew); };
    bool isAnyNew = false;
    for (const Entry& entry : entries) {
        if (!entry.hasNew) continue;
        bool isNew = (game()->getNotiSvc()->*entry.hasNew)();
        mark(getButton(entry.path), isNew);
        isAnyNew |= isNew;
    }
    mark(getBtnOpen(), isAnyNew);
}

void CSMenu::enableExchangeBtnIfPossible() {
    auto* button = getButtonWick("//btn_ClearingHouse");
    if (casino()->isInExchangeTerm())
        button->unlock();
    else
        button->lock(true);
}

// ---- Opening and closing ----

// Until it has folded up, the menu keeps the screen below from a tap, which might slide it away half open.
void CSMenu::showMenu() {
    getBtnOpen()->setTouchEnabled(false);
    _collision->setTouchEnabled(true);
    playAnimation("menu_in", false, [this] {
        _isOpen = true;
        getBtnOpen()->setTouchEnabled(true);
    });
    showBanner();
    notify(onTapOpen);
    enableExchangeBtnIfPossible();
}

void CSMenu::hideMenu() {
    _isOpen = false;
    for (Button* button : {getBtnOpen(), getButton(bannerButton)}) button->setTouchEnabled(false);
    playAnimation("menu_out", false, [this] {
        _collision->setTouchEnabled(false);
        getBtnOpen()->setTouchEnabled(true);
    });
    if (std::exchange(_isBannerShown, false)) _banner->playAnimation("out");
    _otherEvent->fadeOut();
    notify(onTapClose);
}

// ---- Banners ----

// The large banner goes to the event, and the casino gets a button; without an event the casino gets the banner.
void CSMenu::showBanner() {
    events()->clearCacheData();
    bool isEvent = events()->isLatestEventMapOpen(), isCasino = casino()->isInCasinoTerm();
    _casino->setBtnEnable(isEvent && isCasino);
    if (isEvent && isCasino && !casino()->hasPlayedCasino()) _casino->playAnimation("wait", true);
    showOtherEvent(isCasino);
    if (!isEvent && !isCasino) return;

    if (isEvent)
        setEventBanner();
    else
        setCasinoBanner();
    _isBannerShown = true;
    _eventOfBanner = events()->getOpenEventId();
    _banner->playAnimation("in");
    getButton(bannerButton)->setTouchEnabled(true);
}

// While the casino is open, a small banner leads to the event whose rewards can be collected.
void CSMenu::showOtherEvent(bool isCasino) {
    int event = events()->getEventIdDisplayedInMenu();
    if (!isCasino || event == 0) return _otherEvent->hide();
    _otherEvent->showRewarding(event);
}

void CSMenu::setEventBanner() {
    auto event = events()->getEventInfo(events()->getOpenEventId());
    setBanner(event.banner_image, make<CSEventDayBanner>(event, need(getCsb(), "//node_eve_Day_banner")));
}

void CSMenu::setCasinoBanner() {
    const auto terms = casino()->getCurrTermInfoList();
    if (terms.empty()) return;  // it has closed this very moment
    Node* days = need(getCsb(), "//node_eve_Day_banner");
    setBanner("bnl_casino_001.png", make<CSEventDayBanner>(terms.front(), "e70707", "FFFFFF", "FFFC00", days));
}

// If the banner's picture is missing, shows a default one and has the resources downloaded again at the next start.
void CSMenu::setBanner(const std::string& picture, Node* days) {
    if (_days) _days->removeFromParent();
    _days = days;
    addChild(days);
    std::string file = "banner_l/" + picture;
    bool isThere = !picture.empty() && fileExists(file);
    if (!isThere) {
        game()->getResourceDownloadSvc()->reloadToFind(file);
        file = "bnl_e_000.png";
    }
    getButton(bannerButton)->setPictures(file, file);
    need(getCsb(), "//node_eve_Day_banner")->setVisible(isThere);
}
