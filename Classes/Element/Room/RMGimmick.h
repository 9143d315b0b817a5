#pragma once
#include "Element/Room/RMGimmickChara.h"

class CSRoomCameraSelect;
class GridPanel;
namespace engine {
class Sprite;
}

// A piece of furniture. Its layout says what it looks like ("gimmick"), which cells of the floor it covers ("Panel"),
// where one touches it ("collision"), and where visitors sit: "POS_1" and on in front, "POS_10" and on behind.
// Uninvited guests, who are smaller, sit on the seat's child "guest" if it has one. While somebody sits there, nodes
// called SHOW_ and HIDE_ appear and disappear: SHOW_01 for a traveller on seat 1, SHOW_ALL for one on any seat,
// SHOW_SUB for a guest, SHOW_ANY for either.
class RMGimmick : public BaseCsb {
public:
    // On the floor, the node's origin and size are those of the cells that it covers; as a sample, those of its
    // picture.
    explicit RMGimmick(std::string file, bool isSample = false) : BaseCsb(std::move(file)), _isSample(isSample) {}
    bool init() override;

    // ---- Visitors; none is added when the seat is missing or taken ----
    RMGimmickChara* addRoomChara(const VisitCharaDTO& visit, float delay);
    RMGimmickChara* addSampleChara(const FurnitureCharaDTO& visitor, bool isGray);
    const std::vector<RMGimmickChara*>& getCharas() const { return _charas; }
    void setCharaVisible(bool visible);  // false also restores the empty furniture's look
    void setCharaTouchEnabled(bool enabled);
    // Shows a photo mark over each visitor.
    void setCameraTargetIconVisible(bool visible);
    std::function<void(const VisitCharaDTO&, engine::Vec2)> onTapCameraTarget;

    // ---- The furniture ----
    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "collision"); }
    engine::Size getPanelSize() const { return engine::need(getCsb(), "Panel")->size(); }
    engine::Sprite* getGimmickImage() const;
    // The visible rectangles in world coordinates: the furniture's picture, then each visitor.
    std::vector<engine::Rect> getImageRectList() const;

    // ---- The grid cells under the piece ----
    enum class GridType { Placeable, Refused, Guide, None };
    void showGrid(GridType type);
    void showGrid(bool placeable) { showGrid(placeable ? GridType::Placeable : GridType::Refused); }
    void showGuideGrid() { showGrid(GridType::Guide); }
    void hideGrid() { showGrid(GridType::None); }

private:
    void placeOrigin();
    void findSeats();
    RMGimmickChara* seat(RMGimmickChara* chara, int seat);
    void setNodeVisibleByPosition(int seat, bool isSubChara);

    bool _isSample;
    std::map<int, engine::Node*> _freeSeats;
    std::vector<RMGimmickChara*> _charas;
    std::vector<engine::Node*> _shown, _hidden;  // the SHOW_ and HIDE_ nodes that the visitors switch
    std::vector<CSRoomCameraSelect*> _cameraTargets;
    GridPanel* _grid = nullptr;
    GridType _gridType = GridType::None;
};
