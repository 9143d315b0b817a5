#pragma once
#include "Element/Room/RMGimmickChara.h"

class CSRoomCameraSelect;
class GridPanel;
namespace engine {
class Sprite;
}

// A piece of furniture with its visitors. These nodes of its layout have a meaning:
// - "gimmick": its picture. "Panel": the cells of the floor that it covers. "collision": where it can be touched.
// - "POS_1" and so on: the seats in front; from "POS_10" on, those behind. An uninvited guest, who is smaller, sits on
//   the seat's child "guest", if there is one.
// - "SHOW_..." is only visible while a visitor is there, and "HIDE_..." only while none is. The name ends with the
//   visitor that counts: "01" for a traveller on seat 1, "ALL" for any traveller, "SUB" for a guest, "ANY" for anybody.
class RMGimmick : public BaseCsb {
public:
    // The node has the position and size of the cells that the furniture covers. A sample stands on no floor, so it has
    // the position and size of the picture.
    explicit RMGimmick(std::string file, bool isSample = false) : BaseCsb(std::move(file)), _isSample(isSample) {}
    bool init() override;

    // ---- Visitors ----
    // Both return null when the visitor's seat is missing or taken.
    RMGimmickChara* addRoomChara(const VisitCharaDTO& visit, float delay);  // starts to move after `delay` seconds
    RMGimmickChara* addSampleChara(const FurnitureCharaDTO& visitor, bool isGray);  // for a preview, without animation
    const std::vector<RMGimmickChara*>& getCharas() const { return _charas; }
    void setCharaVisible(bool visible);             // with false, the furniture looks as if it had no visitors
    void setCharaTouchEnabled(bool enabled);        // whether a tap on a visitor counts
    void setCameraTargetIconVisible(bool visible);  // shows a mark over each visitor, to tap for a photo
    std::function<void(const VisitCharaDTO&, engine::Vec2)> onTapCameraTarget;

    // ---- The furniture ----
    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision"); }
    engine::Size getPanelSize() const { return engine::need(getCsb(), "Panel")->size(); }
    engine::Sprite* getGimmickImage() const;  // the furniture's picture, without visitors
    // The visible rectangles in world coordinates: the furniture's picture, then each visitor.
    std::vector<engine::Rect> getImageRectList() const;

    // ---- The grid cells under the piece ----
    enum class GridType { Placeable, Refused, Guide, None };
    void showGrid(GridType type);  // marks the cells of the floor under the piece
    void showGrid(bool placeable) { showGrid(placeable ? GridType::Placeable : GridType::Refused); }  // white or red
    void showGuideGrid() { showGrid(GridType::Guide); }  // while the player drags another piece
    void hideGrid() { showGrid(GridType::None); }

private:
    void initPositionAndSize();                                // takes both from the layout
    void findFreeSeats();                                      // reads from the layout where visitors can sit
    void seatVisitor(RMGimmickChara* chara, int seat);         // puts the visitor on that seat
    void setNodeVisibleByPosition(int seat, bool isSubChara);  // shows the parts that belong to a visitor there

    bool _isSample;
    std::map<int, engine::Node*> _freeSeats;
    std::vector<RMGimmickChara*> _charas;
    std::vector<engine::Node*> _shownWithVisitors, _hiddenWithVisitors;  // parts of the furniture
    std::vector<CSRoomCameraSelect*> _cameraTargets;
    GridPanel* _grid = nullptr;
    GridType _gridType = GridType::None;
};
