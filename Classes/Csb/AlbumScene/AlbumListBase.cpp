#include "Csb/AlbumScene/AlbumListBase.h"
#include "Module/UI/TapGuard.h"
#include "Utils/MathUtil.h"

using namespace engine;

// The album shows a character's photos and presents on pages, which setItems() fills.
bool AlbumListBase::init() {
    BaseCsb::init();
    _pages = need<PageView>(getCsb(), "PageView");
    addArrows();
    addPageGuide();
    _pages->onScroll = [this](ScrollView*, ScrollEvent event) {
        if (event == ScrollEvent::Moved) onPageMoved();
        if (event == ScrollEvent::Settled) onPageSettled();
    };
    return true;
}

void AlbumListBase::addArrows() {
    _leftArrow = addPart<SimpleCsb>(this, need(getCsb(), "node_btn_album_arrow_01"), "btn_album_arrow.csb");
    _rightArrow = addPart<SimpleCsb>(this, need(getCsb(), "node_btn_album_arrow_02"), "btn_album_arrow.csb");
    _leftArrow->addButton("//btn_arrow", [this] { turnPages(-1); });
    _rightArrow->addButton("//btn_arrow", [this] { turnPages(1); });
}

// Adds the dots that show which page is open. They replace the dots of the list that was open before.
void AlbumListBase::addPageGuide() {
    _pageGuide = make<PageGuide>();
    _pageGuide->setAnchor({0.5f, 0.5f});
    Node* place = need(getCsb(), "dot_node");
    place->removeAllChildren();
    place->addChild(_pageGuide);
    place->setVisible(true);
}

void AlbumListBase::onExit() {
    _pages->onScroll = {};
    setPageTurningEnabled(true);
    _leftArrow->gotoEndFrameAndPause("out");
    _rightArrow->gotoEndFrameAndPause("out");
    BaseCsb::onExit();
}

void AlbumListBase::setPageTurningEnabled(bool enabled) {
    _canTurnPages = enabled;
    _pages->setTouchEnabled(enabled);
}

void AlbumListBase::turnPages(int count) {
    const int page = _pages->currentPage() + count;
    const bool exists = page >= 0 && page < _pages->count();
    if (_canTurnPages && exists) _pages->scrollToPage(page);
}

void AlbumListBase::updatePageGuide() {
    const int page = _pages->currentPage(), count = _pages->count();
    _leftArrow->gotoEndFrameAndPause(page > 0 ? "in" : "out");
    _rightArrow->gotoEndFrameAndPause(page < count - 1 ? "in" : "out");
    _pageGuide->setPageGuide(page, count);
}

Panel* AlbumListBase::createListViewItem(Node* picture, std::function<void()> onTap) {
    constexpr float maxTilt = 2;
    auto* cell = make<Panel>();
    cell->setSize(itemSize);
    onTapInList(cell, std::move(onTap));
    picture->setRotation(PWUtils::MathUtil::getRandomReal(-maxTilt, maxTilt));
    picture->setPosition({itemSize.width / 2, itemSize.height / 2});
    cell->addChild(picture);
    return cell;
}

void AlbumListBase::setItems(const std::vector<Panel*>& items) {
    for (std::size_t i = 0; i < items.size(); ++i) {
        const bool isFirstOnPage = i % itemsOnPage == 0;
        if (isFirstOnPage) _grids.push_back(createGrid());
        _grids.back()->pushBackCustomItem(items[i]);
    }
    for (TableViewWick* grid : _grids) _pages->append(createPage(grid));
    _pages->arrange();
    updatePageGuide();
}

TableViewWick* AlbumListBase::createGrid() const {
    constexpr int columns = 3;
    constexpr float upperAndLowerMargin = 20, sideMargin = 25;
    const Size size = _pages->size();
    auto* grid = make<TableViewWick>();
    grid->setSize(size);
    grid->setMargin(upperAndLowerMargin, upperAndLowerMargin, sideMargin, sideMargin);
    grid->rowMargin = 10;
    const float widthOfGaps = size.width - columns * itemSize.width - 2 * sideMargin;
    grid->columnMargin = widthOfGaps / (columns - 1);
    return grid;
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
