#pragma once
#include "Csb/Common/Album/PageGuide.h"
#include "Module/UI/SimpleCsb.h"
#include "Module/UI/TableViewWick.h"
#include "engine/ui/ListView.h"

// The base of the album's picture lists: pages of twelve, turned by a flick or by arrows, with dots that show the page.
class AlbumListBase : public BaseCsb {
public:
    explicit AlbumListBase(engine::Node* screen) : BaseCsb("album_scene_02_2.csb", screen) {}
    bool init() override;
    void onExit() override;

protected:
    static constexpr int itemsOnPage = 12;
    static constexpr engine::Size itemSize{172, 180};

    // Puts a picture of the album into a cell that can be tapped.
    static engine::Panel* createListViewItem(engine::Node* picture, std::function<void()> tapped);
    void setItems(const std::vector<engine::Panel*>& items);
    engine::PageView* getPages() const { return _pages; }
    const std::vector<engine::RefPtr<TableViewWick>>& getGrids() const { return _grids; }
    void removeLastPage();
    void updatePageGuide();
    void setTurningEnabled(bool enabled);  // by arrows and by flicks
    virtual void onPageMoved() {}          // in each frame of a turn
    virtual void onPageSettled() { updatePageGuide(); }
    virtual engine::Node* createPage(TableViewWick* grid);

private:
    void turn(int pages);

    engine::PageView* _pages = nullptr;
    SimpleCsb *_left = nullptr, *_right = nullptr;
    PageGuide* _guide = nullptr;
    bool _canTurn = true;
    std::vector<engine::RefPtr<TableViewWick>> _grids;  // one on each page
};
