#pragma once
#include "Element/Room/RMGimmickChara.h"

class CSRoomCameraSelect;
class GridPanel;
namespace engine {
class Sprite;
}

// A piece of furniture in a room, with its visitors. In names, it is called a gimmick. These nodes of its layout have a
// meaning:
// - "gimmick": the picture of the furniture. "Panel": the cells of the floor that it covers. "collision": where the
//   player can touch it.
// - "POS_1" and so on: the seats in front; from "POS_10" on, those behind. A sub character, who is smaller, sits on the
//   seat's child "guest", if there is one.
// - "SHOW_..." is only visible while a certain visitor is there, and "HIDE_..." only while that visitor is not. The
//   name ends with the visitor: "01" is a character on seat 1, "ALL" any character, "SUB" a sub character, and "ANY"
//   anybody.
class RMGimmick : public BaseCsb {
public:
    // This node has the position and size of the cells under the furniture. A sample is a preview outside of a room:
    // there are no cells, so this node has the position and size of the furniture's picture.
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
    // Returns one rectangle for the furniture's picture, and one for each visitor.
    std::vector<engine::Rect> getImageRectList() const;  // returns the pictures' rectangles on the screen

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
    void initPositionAndSize();                                // fits this node around the cells under the furniture
    void findSeats();                                          // finds all seats in the layout, which are free at first
    void seatVisitor(RMGimmickChara* chara, int seat);         // puts the visitor on this seat
    void setNodeVisibleByPosition(int seat, bool isSubChara);  // shows and hides the parts that depend on this visitor

    bool _isSample;
    std::map<int, engine::Node*> _freeSeats;  // the layout's nodes for visitors, by the number of the seat
    std::vector<RMGimmickChara*> _charas;
    std::vector<engine::Node*> _shownWithVisitors, _hiddenWithVisitors;  // the layout's nodes "SHOW_..." and "HIDE_..."
    std::vector<CSRoomCameraSelect*> _photoMarks;                        // the marks over the visitors
    GridPanel* _grid = nullptr;
    GridType _gridType = GridType::None;
};
