#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/VisitCharaDTO.h"
#include "Element/Room/RoomGesture.h"
#include "Service/Room/RoomService.h"
#include "engine/ui/Panel.h"

class GridView;
class RMGimmick;
class SimpleCsb;

// A room as the player sees it, with posters on the walls, and with furniture and its visitors on the floor. In the
// deploy mode, the player moves furniture and posters: the visitors are hidden, and a long press picks an item up. In
// names, a piece of furniture is also called a gimmick or an item.
class RoomBG : public RoomGesture {
public:
    using PosterPosType = RoomService::PosterPosType;

    explicit RoomBG(int roomId) : _roomId(roomId) {}
    bool init() override;
    void update(float seconds) override;

    // ---- What the player does. Positions are in world coordinates ----
    std::function<void(const VisitCharaDTO&)> onTapVisitor;
    std::function<void(const VisitCharaDTO&, engine::Vec2 place)> onTapPhotoMark;
    // Called after a long press. `place`: where the middle of the item's lower edge was.
    std::function<void(int pieceId, engine::Vec2 place, engine::Touch& finger)> onDragFurniture;
    std::function<void(int posterId, engine::Vec2 place, PosterPosType side, engine::Touch& finger)> onDragPoster;

    // Every room is drawn in double width, but only an extended room can be scrolled to its second half.
    bool isExtended() const;
    void limitRoomToPaidPart();

    // ---- Contents ----
    void updateBG();  // the wallpaper and the posters
    // Draws the furniture, or draws it again if its visitors have changed. Returns false if it does not fit into its
    // place.
    bool replaceItem(const PlayerFurnitureEntity& piece);
    void removeAllItems(const std::vector<PlayerFurnitureEntity>& except = {});
    std::vector<RMGimmick*> getPieces() const;
    void updateVisitChara(const VisitCharaDTO& visit);  // lets hearts rise from a visitor who was stroked enough

    // ---- Moving items. RoomDragLayer shows the item that the player drags, in front of the room ----
    void setDeployMode(bool on);
    // Call this when a drag begins, and with nullopt when it has ended.
    void setDragState(std::optional<MakeOverItemType> dragged);
    bool canAddItem(const engine::Node* dragged, MakeOverItemType type) const;
    // Writes the new position into `piece`. Returns false if the furniture does not fit there.
    bool deployNewItem(const engine::Node* dragged, PlayerFurnitureEntity& piece);
    // Returns the frame in which the poster hangs now, or nullopt if it touches none.
    std::optional<PosterPosType> deployNewPoster(const engine::Node* dragged, const PosterEntity& poster);
    void deployPoster(const PosterEntity& poster, PosterPosType side);
    // Called when the player has bought or chosen furniture on another screen. If the piece stands here already,
    // scrolls to it, lifts it off the floor, and returns where it was on the screen. Otherwise, returns nullopt.
    std::optional<engine::Vec2> setDragItem(int pieceId);
    // The same for a poster. Scrolls to the frame on this side, takes the poster down if it hangs there already, and
    // returns the frame's position on the screen.
    engine::Vec2 setDragPoster(PosterPosType side, int posterId);
    engine::Rect getFloorArea() const;  // the part that is on the screen

    // Call this after each movement of a drag. When `worldBox`, the rectangle of the dragged thing, sticks out of the
    // screen on the left or right by more than `minOverhang`, the room scrolls to that side until the player drags the
    // thing back. `movedBy`: how far the thing has just moved to the right.
    void scrollIfAtScreenEdge(const engine::Rect& worldBox, float movedBy, float minOverhang);
    void stopAutoScroll();

    // ---- Photos ----
    using Saved = std::function<void(bool isSaved, const std::string& path)>;
    void setCharaTouchEnabled(bool enabled);
    void setCameraTargetIconVisible(bool visible);                   // the marks over the visitors
    void captureAll(Saved saved);                                    // what the screen shows of the room
    void capturePanorama(Saved saved);                               // the whole room
    void captureFrame(const engine::Rect& worldFrame, Saved saved);  // this part of the screen

private:
    void initBackground();
    void initFloor();
    void initPoster();
    void addPosterFrame(PosterPosType side, engine::Vec2 position);
    RMGimmick* createGimmick(const PlayerFurnitureEntity& piece);
    std::vector<VisitCharaDTO> getVisitors(int pieceId) const;
    void seatVisitors(RMGimmick* furniture, const std::vector<VisitCharaDTO>& visits);
    void notifyOfVisitorTap(const VisitCharaDTO& visit);
    void notifyOfPhotoMarkTap(const VisitCharaDTO& visit, engine::Vec2 place);
    RMGimmick* findPiece(int pieceId) const;  // null if it is not in this room
    void onDeployModeChanged();
    void scrollToPiece(const RMGimmick* piece);
    void setVisitorsVisible(bool visible);
    void highlightPosterFrames(bool highlighted);
    using PickUp = std::function<void(engine::Touch& finger)>;
    // The long press only works in the deploy mode.
    void addLongPressHandler(engine::Widget* item, PickUp pickUp);
    void onTouchItem(engine::Widget* item, engine::TouchPhase phase, PickUp pickUp);
    void pickUpFurniture(int pieceId, engine::Touch& finger);
    void pickUpPoster(PosterPosType side, engine::Touch& finger);
    void onSwipeMoved(engine::Vec2 delta) override;
    enum class Side { Left, Right };
    void keepScrollingTo(Side side);

    int _roomId;
    SimpleCsb* _background = nullptr;
    GridView* _floor = nullptr;
    struct PosterFrame {
        engine::Panel* panel = nullptr;
        int posterId = 0;  // 0: no poster has hung here yet
    };
    PosterFrame& frameAt(PosterPosType side) { return _posterFrames[static_cast<std::size_t>(side)]; }
    std::array<PosterFrame, 2> _posterFrames;
    bool _isDeployMode = false, _areVisitorsShown = true;
    bool _isItemDragged = false;
    // A finger that rests on an item, and soon picks it up.
    struct Press {
        engine::RefPtr<engine::Widget> item;
        PickUp pickUp;
        float seconds = 0;
    };
    std::optional<Press> _press;
    std::optional<Side> _scrollsTo;  // during a drag at the edge of the screen
};
