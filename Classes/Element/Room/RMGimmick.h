#pragma once
#include "Element/Room/RMGimmickChara.h"

class CSRoomCameraSelect;
class GridPanel;
namespace engine {
class Sprite;
}

// A piece of furniture in a room, with its visitors. The code and the layouts call it a gimmick. These nodes of its
// layout have a meaning:
// - "gimmick": the picture of the furniture. "Panel": the cells of the floor that it covers. "collision": where the
//   player can touch it.
// - "POS_1" to "POS_9": the seats of the front row. "POS_10" and higher: those of the back row. A seat may have a child
//   "guest": the place for a sub character, who is smaller than the others.
// - "SHOW_..." is only visible while a certain visitor is there, and "HIDE_..." only while that visitor is not. The
//   name ends with the visitor: "01" is a character on seat 1, "ALL" any character, "SUB" a sub character, and "ANY"
//   anybody.
class RMGimmick : public BaseCsb {
public:
    // `isSample`: a preview outside of a room, as large as the furniture's picture. In a room, this node is as large as
    // the cells under the furniture.
    explicit RMGimmick(std::string file, bool isSample = false) : BaseCsb(std::move(file)), _isSample(isSample) {}
    bool init() override;

    // ---- Visitors ----
    // Adds a visitor, who begins to move after `delay` seconds.
    RMGimmickChara* addRoomChara(const VisitCharaDTO& visit, float delay);  // returns null without a free seat
    // Adds a visitor for a preview, who does not move. `isGray`: draws the visitor in grey.
    RMGimmickChara* addSampleChara(const FurnitureCharaDTO& visitor, bool isGray);  // returns null without a free seat
    const std::vector<RMGimmickChara*>& getCharas() const { return _charas; }  // returns the visitors on this furniture
    void setCharaVisible(bool visible);             // false: the furniture looks as if it had no visitors
    void setCharaTouchEnabled(bool enabled);        // true: the player can tap the visitors
    void setCameraTargetIconVisible(bool visible);  // true: shows a mark over each visitor, to tap for a photo
    // Called when the player has tapped the mark over a visitor. The second parameter is the visitor's position on the
    // screen.
    std::function<void(const VisitCharaDTO&, engine::Vec2)> onTapPhotoMark;

    // ---- The furniture ----
    // Returns the area that the player can touch.
    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision"); }
    // Returns the size of the whole area of cells that the furniture covers.
    engine::Size getPanelSize() const { return engine::need(getCsb(), "Panel")->size(); }
    engine::Sprite* getGimmickImage() const;  // returns the furniture's picture, without visitors
    // Returns the rectangles on the screen of the furniture's picture and of each visitor.
    std::vector<engine::Rect> getImageRectList() const;

    // ---- The grid cells under the piece ----
    // How the cells are coloured: white where the dragged piece fits, red where it does not, translucent white while
    // the player drags another piece, or not at all.
    enum class GridType { Placeable, Refused, Guide, None };
    void showGrid(GridType type);  // colours the cells of the floor under the piece
    // Colours the cells white if the piece fits there, or red if it does not.
    void showGrid(bool placeable) { showGrid(placeable ? GridType::Placeable : GridType::Refused); }
    void showGuideGrid() { showGrid(GridType::Guide); }  // marks the cells while the player drags another piece
    void hideGrid() { showGrid(GridType::None); }        // removes the colours of the cells

private:
    void initPositionAndSize();  // fits this node around the cells under the furniture
    void findSeats();            // finds all seats in the layout, which are free at first
    void seatVisitor(RMGimmickChara* chara, int seat);
    void setNodeVisibleByPosition(int seat, bool isSubChara);  // shows or hides parts, depending on who sits there

    bool _isSample;
    std::map<int, engine::Node*> _freeSeats;  // the seats without a visitor: their nodes, by the seat's number
    std::vector<RMGimmickChara*> _charas;
    std::vector<engine::Node*> _shownWithVisitors, _hiddenWithVisitors;  // the layout's nodes "SHOW_..." and "HIDE_..."
    // The marks over the visitors. A tap on a mark opens the frame for a photo.
    std::vector<CSRoomCameraSelect*> _photoMarks;
    GridPanel* _grid = nullptr;
    GridType _gridType = GridType::None;
};
