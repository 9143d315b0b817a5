#include "Csb/AlbumScene/AlbumListBase.h"
#include "Module/UI/TapGuard.h"
#include "Utils/MathUtil.h"

using namespace engine;

bool AlbumListBase::init() {
    BaseCsb::init();
    _pages = need<PageView>(getCsb(), "PageView");
    _left = addPart<SimpleCsb>(this, need(getCsb(), "node_btn_album_arrow_01"), "btn_album_arrow.csb");
    _right = addPart<SimpleCsb>(this, need(getCsb(), "node_btn_album_arrow_02"), "btn_album_arrow.csb");
    _left->addButton("//btn_arrow", [this] { turn(-1); });
    _right->addButton("//btn_arrow", [this] { turn(1); });
    _guide = make<PageGuide>();
    _guide->setAnchor({0.5f, 0.5f});
    Node* dots = need(getCsb(), "dot_node");
    dots->removeAllChildren();
    dots->addChild(_guide);
    dots->setVisible(true);
    _pages->onScroll = [this](ScrollView*, ScrollEvent event) {
        if (event == ScrollEvent::Moved) onPageMoved();
        if (event == ScrollEvent::Settled) onPageSettled();
    };
    return true;
}

void AlbumListBase::onExit() {
    _pages->onScroll = {};
    setTurningEnabled(true);
    _left->gotoEndFrameAndPause("out");
    _right->gotoEndFrameAndPause("out");
    BaseCsb::onExit();
}

void AlbumListBase::setTurningEnabled(bool enabled) {
    _canTurn = enabled;
    _pages->setTouchEnabled(enabled);
}

void AlbumListBase::turn(int pages) {
    int page = _pages->currentPage() + pages;
    if (_canTurn && page >= 0 && page < _pages->count()) _pages->scrollToPage(page);
}

void AlbumListBase::updatePageGuide() {
    int page = _pages->currentPage(), count = _pages->count();
    _left->gotoEndFrameAndPause(page > 0 ? "in" : "out");
    _right->gotoEndFrameAndPause(page < count - 1 ? "in" : "out");
    _guide->setPageGuide(page, count);
}

Panel* AlbumListBase::createListViewItem(Node* picture, std::function<void()> tapped) {
    auto* cell = make<Panel>();
    cell->setSize(itemSize);
    picture->setRotation(PWUtils::MathUtil::getRandomReal(-2.f, 2.f));
    onTapInList(cell, std::move(tapped));
    picture->setPosition({itemSize.width / 2, itemSize.height / 2});
    cell->addChild(picture);
    return cell;
}

void AlbumListBase::setItems(const std::vector<Panel*>& items) {
    constexpr float margin = 20, sides = 25;
    Size size = _pages->size();
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (i % itemsOnPage == 0) {
            auto* grid = make<TableViewWick>();
            grid->setSize(size);
            grid->setMargin(margin, margin, sides, sides);
            grid->rowMargin = 10;
            grid->columnMargin = (size.width - 3 * itemSize.width - 2 * sides) / 2;
            _grids.push_back(grid);
        }
        _grids.back()->pushBackCustomItem(items[i]);
    }
    for (TableViewWick* grid : _grids) _pages->append(createPage(grid));
    _pages->arrange();
    updatePageGuide();
}

Node* AlbumListBase::createPage(TableViewWick* grid) {
    auto* page = make<Panel>();
    page->setSize(_pages->size());
    grid->setAnchor({0, 1});
    grid->setPosition({0, page->size().height});
    page->addChild(grid);
    return page;
}

void AlbumListBase::removeLastPage() {
    _pages->removeItem(_pages->count() - 1);
    _grids.pop_back();
    _pages->arrange();
    updatePageGuide();
}
