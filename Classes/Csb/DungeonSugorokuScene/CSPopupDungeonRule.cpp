#include "Csb/DungeonSugorokuScene/CSPopupDungeonRule.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "engine/draw/Sprite.h"

using namespace engine;

static Panel* makeRulePage(const std::string& picture, Size size) {
    auto* page = make<Panel>();
    page->setSize(size);
    if (auto* sprite = make<Sprite>(picture)) {
        sprite->setAnchor({0, 0});
        page->addChild(sprite);
    }
    return page;
}

// Opens on the first visit to a dungeon's board, and from the event's page.
bool CSPopupDungeonRule::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    _pages = need<PageView>(window, "PageView");
    for (const std::string& picture : dungeon()->getRuleImagePaths(_eventId))
        _pages->append(makeRulePage(picture, _pages->size()));  // as large as the page view
    _pages->onScroll = [this](ScrollView*, ScrollEvent) { updatePageGuide(); };
    _pageDots = make<PageGuide>();
    _pageDots->setVisible(false);  // until the popup has opened
    need(window, "node_guide")->addChild(_pageDots);
    updatePageGuide();
    return true;
}

void CSPopupDungeonRule::show(std::function<void()> onShown) {
    BasePopup::show([this, onShown = std::move(onShown)] {
        if (onShown) onShown();
        _pageDots->setVisible(true);
    });
}

void CSPopupDungeonRule::addBtnEvent() {
    addButton("//btn_close", [this] {
        _pageDots->setVisible(false);  // they would not fade with the popup
        hide();
    });
    addButton("//btn_left", [this] { turnPage(-1); });
    addButton("//btn_right", [this] { turnPage(1); });
}

void CSPopupDungeonRule::setPageViewScrollEnabled(bool enabled) {
    _pages->setTouchEnabled(enabled);
    _pages->setSwallowingTouches(false);
}

void CSPopupDungeonRule::turnPage(int step) {
    const int page = _pages->currentPage() + step;
    const bool exists = page >= 0 && page < _pages->count();
    if (exists && _pages->isTouchEnabled()) _pages->scrollToPage(page);
}

void CSPopupDungeonRule::updatePageGuide() {
    int page = _pages->currentPage();
    need(getCsb(), "//btn_left")->setVisible(page > 0);
    need(getCsb(), "//btn_right")->setVisible(page < _pages->count() - 1);
    _pageDots->setPageGuide(page, _pages->count());
    _pageDots->setX(-_pageDots->size().width / 2);
}
