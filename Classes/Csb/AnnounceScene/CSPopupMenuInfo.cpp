#include "Csb/AnnounceScene/CSPopupMenuInfo.h"
#include "Csb/Common/Event/CSEventDayBanner.h"
#include "Csb/GachaScene/CSNextEventFactorAnnouce.h"
#include "GameManager.h"
#include "Module/UI/FittedText.h"
#include "Module/UI/GrowingWindow.h"
#include "Service/Event/EventService.h"
#include "Service/Shop/GachaService.h"
#include "engine/draw/Sprite.h"

using namespace engine;

static constexpr const char* neverShowAgainBox = "node_popup_check";

// The rarer furniture of some gachas gives a bonus in the next event. 0 if this gacha has no such furniture.
static int getLowestRarityWithBonus(const AnnounceDTO& gachaNews) {
    return gachas()->getNextEventFactor(gachaNews.id_for_image);
}

static std::string layoutOf(const AnnounceDTO& news) {
    switch (news.type) {
    case AnnounceService::EventAndGacha: return "popup_menu_info3.csb";
    case AnnounceService::Gacha: {
        const bool hasBonusInNextEvent = getLowestRarityWithBonus(news) != 0;
        return hasBonusInNextEvent ? "popup_menu_info4_2.csb" : "popup_menu_info4.csb";
    }
    case AnnounceService::LargeImage: return "popup_menu_info5.csb";
    default: return "popup_menu_jnfo1.csb";  // this is how the file is spelled
    }
}

CSPopupMenuInfo::CSPopupMenuInfo(AnnounceDTO news, bool showNever)
    : BasePopup(layoutOf(news)), _news(std::move(news)), _showNever(showNever) {}

// Shows one piece of news. Each type of news has a layout of its own, which contains only some of these parts.
bool CSPopupMenuInfo::init() {
    BasePopup::init();
    _window = need(getCsb(), "Goal_popup_BG");
    addNeverShowAgainBox();  // if the layout has one
    if (auto* title = find<Text>(_window, "Text_01")) title->setText(_news.title);
    if (_news.type == AnnounceService::Information) setInfo();
    if (_news.type == AnnounceService::LargeImage) need<Sprite>(_window, "img")->setPicture(_news.l_image_path);
    showBanners();
    setButtonLabels();
    // The player can only tick "never show this again" when the news has popped up by itself (`_showNever`). News that
    // the player has opened from the list uses the same layouts, so the box has to be hidden.
    if (_neverShowAgainBox && !_showNever) hideNeverShowAgainBox();
    return true;
}

void CSPopupMenuInfo::addNeverShowAgainBox() {
    Node* box = find(_window, neverShowAgainBox);
    if (!box) return;
    _neverShowAgainBox = addPart<SimpleCsb>(this, box, "popup_check.csb");
    setNever();
}

void CSPopupMenuInfo::hideNeverShowAgainBox() {
    constexpr float height = 60;
    _neverShowAgainBox->getCsb()->setVisible(false);
    changeWindowHeight(_window, -height, /*bottomNodes=*/{neverShowAgainBox});
}

// ---- The contents ----

void CSPopupMenuInfo::setInfo() {
    auto* text = need<Text>(_window, "Text_02");
    const float heightInLayout = text->size().height;
    const float height = setLongText(text, _news.description)->size().height;
    changeWindowHeight(_window, std::max(0.f, height - heightInLayout), {neverShowAgainBox});
}

// Only the layouts for news about events and gachas have these nodes.
void CSPopupMenuInfo::showBanners() {
    if (auto* gacha = find<Sprite>(_window, "banner_gacha")) {
        if (!_news.gachaBannerPath.empty()) gacha->setPicture(_news.gachaBannerPath);
    }
    if (auto* event = find<Sprite>(_window, "banner_eve")) {
        if (!_news.eventBannerPath.empty()) event->setPicture(_news.eventBannerPath);
        addPart<CSEventDayBanner>(this, need(event, "node_eve_Day_banner"), events()->getEventInfo(_news.id_for_image));
    }
    // Says which furniture of the gacha will earn more items in the next event.
    if (Node* bonus = find(_window, "clipping/node_shop_gacha_list3_7")) {
        addPart<CSNextEventFactorAnnouce>(this, bonus, getLowestRarityWithBonus(_news));
    }
}

enum NewsLabel { ToEvent = 1, ToGacha, ToCoins };  // the values of btn_type

// Keeps the layout's picture for a label that only newer versions of the app know.
static void setNewsLabel(Node* button, int label) {
    static const std::map<int, const char*> pictures{{ToEvent, "images/btn_text_menu_3.png"},
                                                     {ToGacha, "images/btn_text_menu_4.png"},
                                                     {ToCoins, "images/btn_text_menu_11.png"}};
    if (pictures.contains(label)) need<Sprite>(button, "text_1")->setPicture(pictures.at(label));
}

// News about a gacha has one button, whose label is part of the news. News about an event and its gacha has a button
// for each. All other news has neither.
void CSPopupMenuInfo::setButtonLabels() {
    if (_news.type == AnnounceService::Gacha) {
        setNewsLabel(need(_window, "btn_gacha"), _news.btn_type);
    } else if (_news.type == AnnounceService::EventAndGacha) {
        setNewsLabel(need(_window, "btn_eve"), ToEvent);
        setNewsLabel(need(_window, "btn_gacha"), ToGacha);
    }
}

void CSPopupMenuInfo::setNever() { _neverShowAgainBox->playAnimation(_news.isNever ? "on" : "off"); }

// ---- Buttons ----

void CSPopupMenuInfo::addBtnEvent() {
    addButton("//btn_close", [this] { hide([this] { notify(onTapClose); }); });
    if (find(getCsb(), "//btn_eve")) addButton("//btn_eve", [this] { notify(onTapEvent, _news.id_for_image); });
    if (find(getCsb(), "//btn_gacha")) addButton("//btn_gacha", [this] { notify(onTapGacha); });
    if (_neverShowAgainBox) _neverShowAgainBox->addButton("//btn_check", [this] { onTapNever(); });
}

void CSPopupMenuInfo::onTapNever() {
    _news.isNever = !_news.isNever;
    game()->getAnnounceSvc()->setWatched(_news.id, _news.isNever);
    setNever();
}
