#pragma once
#include "Csb/Common/Album/PageGuide.h"
#include "Module/UI/SimpleCsb.h"
#include "Module/UI/TableViewWick.h"
#include "engine/ui/ListView.h"

// The base of the album's picture lists: pages of twelve, turned by a flick or by arrows, with dots that show the page.
// The page view, the arrows and the dots belong to the album's screen. All lists use them, so each list resets them
// when it is removed.
class AlbumListBase : public BaseCsb {
public:
    explicit AlbumListBase(engine::Node* screen) : BaseCsb("album_scene_02_2.csb", screen) {}
    bool init() override;
    void onExit() override;

protected:
    static constexpr int itemsOnPage = 12;
    static constexpr engine::Size itemSize{172, 180};

    // Returns a cell for setItems() with the picture in it, slightly tilted.
    static engine::Panel* createListViewItem(engine::Node* picture, std::function<void()> onTap);
    void setItems(const std::vector<engine::Panel*>& items);  // arranges the cells on pages; call it once
    engine::PageView* getPages() const { return _pages; }
    const std::vector<engine::RefPtr<TableViewWick>>& getGrids() const { return _grids; }
    void removeLastPage();
    void updatePageGuide();                              // lights the dot of the current page, and updates the arrows
    void setPageTurningEnabled(bool enabled);            // false: arrows and flicks no longer turn the pages
    virtual void onPageMoved() {}                        // called in each frame while a page turns
    virtual void onPageSettled() { updatePageGuide(); }  // called when a page has stopped turning
    virtual engine::Node* createPage(TableViewWick* grid);  // returns a new page that contains `grid`

private:
    void addArrows();                   // adds the arrows that turn the pages
    void addPageGuide();                // adds the dots that show which page is open
    TableViewWick* createGrid() const;  // makes the grid for the pictures of one page
    void turnPages(int count);          // turns this many pages forward or, for a negative count, back

    engine::PageView* _pages = nullptr;
    SimpleCsb *_leftArrow = nullptr, *_rightArrow = nullptr;
    PageGuide* _pageGuide = nullptr;
    bool _canTurnPages = true;
    std::vector<engine::RefPtr<TableViewWick>> _grids;  // a grid for each page, which holds the page's pictures
};
