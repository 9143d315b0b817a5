#pragma once
#include "Csb/Common/Album/PageGuide.h"
#include "Module/UI/SimpleCsb.h"
#include "Module/UI/TableViewWick.h"
#include "engine/ui/ListView.h"

// The base of the album's picture lists, with pages of twelve. The page view, the arrows and the dots belong to the
// album's screen: all lists use them, and each resets them when it is removed.
class AlbumListBase : public BaseCsb {
public:
    explicit AlbumListBase(engine::Node* screen) : BaseCsb("album_scene_02_2.csb", screen) {}
    bool init() override;
    void onExit() override;

protected:
    static constexpr int itemsOnPage = 12;
    static constexpr engine::Size itemSize{172, 180};

    // Makes a cell for setItems().
    static engine::Panel* createListViewItem(engine::Node* picture, std::function<void()> onTap);
    void setItems(const std::vector<engine::Panel*>& items);  // call it once
    engine::PageView* getPages() const { return _pages; }
    const std::vector<engine::RefPtr<TableViewWick>>& getGrids() const { return _grids; }
    void removeLastPage();
    void updatePageGuide();  // also updates the arrows
    void setPageTurningEnabled(bool enabled);
    virtual void onPageMoved() {}  // in each frame while a page turns
    virtual void onPageSettled() { updatePageGuide(); }
    virtual engine::Node* createPage(TableViewWick* grid);

private:
    void addArrows();
    void addPageGuide();
    TableViewWick* createGrid() const;
    void turnPages(int count);

    engine::PageView* _pages = nullptr;
    SimpleCsb *_leftArrow = nullptr, *_rightArrow = nullptr;
    PageGuide* _pageGuide = nullptr;
    bool _canTurnPages = true;
    std::vector<engine::RefPtr<TableViewWick>> _grids;  // one for each page
};
