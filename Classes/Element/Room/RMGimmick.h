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
    // `isSample`: for a preview. This node is then as large as the furniture's picture; in a room, it is as large as
    // the part of the floor that the furniture covers.
    explicit RMGimmick(std::string file, bool isSample = false) : BaseCsb(std::move(file)), _isSample(isSample) {}
    bool init() override;

    // ---- Visitors ----
    // Both return null without a free seat.
    RMGimmickChara* addRoomChara(const VisitCharaDTO& visit, float delay);
    RMGimmickChara* addSampleChara(const FurnitureCharaDTO& visitor, bool isGray);
    const std::vector<RMGimmickChara*>& getCharas() const { return _charas; }
    void setCharaVisible(bool visible);
    void setCharaTouchEnabled(bool enabled);
    void setCameraTargetIconVisible(bool visible);
    // The Vec2 is the visitor's position on the screen.
    std::function<void(const VisitCharaDTO&, engine::Vec2)> onTapPhotoMark;

    // ---- The furniture ----
    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision"); }
    engine::Size getPanelSize() const { return engine::need(getCsb(), "Panel")->size(); }
    engine::Sprite* getGimmickImage() const;  // without visitors
    // The places of the furniture's picture and of each visitor on the screen.
    std::vector<engine::Rect> getImageRectList() const;

    // ---- The grid cells under the piece ----
    // White where the dragged piece fits, red where it does not, translucent white while another piece is dragged.
    enum class GridType { Placeable, Refused, Guide, None };
    void showGrid(GridType type);
    void showGrid(bool placeable) { showGrid(placeable ? GridType::Placeable : GridType::Refused); }
    void showGuideGrid() { showGrid(GridType::Guide); }
    void hideGrid() { showGrid(GridType::None); }

private:
    void initPositionAndSize();
    void findSeats();
    void seatVisitor(RMGimmickChara* chara, int seat);
    void setNodeVisibleByPosition(int seat, bool isSubChara);

    bool _isSample;
    std::map<int, engine::Node*> _freeSeats;  // by seat number
    std::vector<RMGimmickChara*> _charas;
    std::vector<engine::Node*> _shownWithVisitors, _hiddenWithVisitors;
    std::vector<CSRoomCameraSelect*> _photoMarks;
    GridPanel* _grid = nullptr;
    GridType _gridType = GridType::None;
};
