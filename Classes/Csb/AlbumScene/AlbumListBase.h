#pragma once
#include "Csb/Common/Album/PageGuide.h"
#include "Module/UI/SimpleCsb.h"
#include "Module/UI/TableViewWick.h"
#include "engine/ui/ListView.h"

// The base of the album's picture lists: pages of twelve, turned by a flick or by arrows, with dots that show the page.
// It has no layout of its own, but fills the page view of `screen`, which the next list uses again.
class AlbumListBase : public BaseCsb {
public:
    explicit AlbumListBase(engine::Node* screen) : BaseCsb("album_scene_02_2.csb", screen) {}
    bool init() override;
    void onExit() override;

protected:
    static constexpr int itemsOnPage = 12;
    static constexpr engine::Size itemSize{172, 180};

    // Returns a cell with the picture in it, slightly tilted. `onTap` is called when the cell is tapped.
    static engine::Panel* createListViewItem(engine::Node* picture, std::function<void()> onTap);
    void setItems(const std::vector<engine::Panel*>& items);
    engine::PageView* getPages() const { return _pages; }
    const std::vector<engine::RefPtr<TableViewWick>>& getGrids() const { return _grids; }
    void removeLastPage();
    void updatePageGuide();
    void setTurningEnabled(bool enabled);  // whether arrows and flicks turn the pages
    virtual void onPageMoved() {}          // called in each frame while a page turns
    virtual void onPageSettled() { updatePageGuide(); }
    virtual engine::Node* createPage(TableViewWick* grid);

private:
    TableViewWick* createGrid() const;
    void turnPages(int count);  // negative: back

    engine::PageView* _pages = nullptr;
    SimpleCsb *_leftArrow = nullptr, *_rightArrow = nullptr;
    PageGuide* _guide = nullptr;
    bool _canTurn = true;
    std::vector<engine::RefPtr<TableViewWick>> _grids;  // the pictures of each page
};
