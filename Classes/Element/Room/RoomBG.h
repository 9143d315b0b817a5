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

// A room with posters on the walls, and with furniture and its visitors on the floor. In the deploy mode, visitors are
// hidden, and a long press picks up furniture or a poster. Names also call furniture a gimmick or an item.
class RoomBG : public RoomGesture {
public:
    using PosterPosType = RoomService::PosterPosType;

    explicit RoomBG(int roomId) : _roomId(roomId) {}
    bool init() override;
    void update(float seconds) override;

    // ---- What the player does, in world coordinates ----
    std::function<void(const VisitCharaDTO&)> onTapVisitor;
    std::function<void(const VisitCharaDTO&, engine::Vec2 place)> onTapPhotoMark;
    // After a long press. `place`: the middle of the item's lower edge.
    std::function<void(int pieceId, engine::Vec2 place, engine::Touch& finger)> onDragFurniture;
    std::function<void(int posterId, engine::Vec2 place, PosterPosType side, engine::Touch& finger)> onDragPoster;

    // Every room has double width, but only an extended one can be scrolled to its second half.
    bool isExtended() const;
    void limitRoomToPaidPart();

    // ---- Contents ----
    void updateBG();  // wallpaper and posters
    // Also adds furniture that is not there yet. false: it does not fit into its place.
    bool replaceItem(const PlayerFurnitureEntity& piece);
    void removeAllItems(const std::vector<PlayerFurnitureEntity>& except = {});
    std::vector<RMGimmick*> getPieces() const;
    void updateVisitChara(const VisitCharaDTO& visit);  // lets hearts rise if the visitor was stroked enough

    // ---- Moving items, which RoomDragLayer shows during the drag ----
    void setDeployMode(bool on);
    // Call this when a drag begins, and with nullopt when it ends.
    void setDragState(std::optional<MakeOverItemType> dragged);
    bool canAddItem(const engine::Node* dragged, MakeOverItemType type) const;
    // Writes the new position into `piece`.
    bool deployNewItem(const engine::Node* dragged, PlayerFurnitureEntity& piece);
    // The poster's new frame; nullopt if it touches none.
    std::optional<PosterPosType> deployNewPoster(const engine::Node* dragged, const PosterEntity& poster);
    void deployPoster(const PosterEntity& poster, PosterPosType side);
    // For furniture that was chosen on another screen. If it stands here, scrolls to it, lifts it off the floor, and
    // returns where it was on the screen.
    std::optional<engine::Vec2> setDragItem(int pieceId);
    // The same for a poster: scrolls to its frame, takes it down if it hangs there, and returns the frame's position on
    // the screen.
    engine::Vec2 setDragPoster(PosterPosType side, int posterId);
    engine::Rect getFloorArea() const;  // the part on the screen

    // Call this after each movement of a drag. If `worldBox`, the dragged thing, sticks out of a side of the screen by
    // more than `minOverhang`, the room scrolls there until the thing is dragged back. `movedBy`: to the right, in this
    // movement.
    void scrollIfAtScreenEdge(const engine::Rect& worldBox, float movedBy, float minOverhang);
    void stopAutoScroll();

    // ---- Photos ----
    using Saved = std::function<void(bool isSaved, const std::string& path)>;
    void setCharaTouchEnabled(bool enabled);
    void setCameraTargetIconVisible(bool visible);  // marks over the visitors
    void captureAll(Saved saved);                   // what the screen shows of the room
    void capturePanorama(Saved saved);              // the whole room
    void captureFrame(const engine::Rect& worldFrame, Saved saved);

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
    RMGimmick* findPiece(int pieceId) const;
    void onDeployModeChanged();
    void scrollToPiece(const RMGimmick* piece);
    void setVisitorsVisible(bool visible);
    void highlightPosterFrames(bool highlighted);
    using PickUp = std::function<void(engine::Touch& finger)>;
    // A long press picks up the item, but only in the deploy mode, in which the player arranges the furniture.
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
        int posterId = 0;  // 0: no poster yet
    };
    PosterFrame& frameAt(PosterPosType side) { return _posterFrames[static_cast<std::size_t>(side)]; }
    std::array<PosterFrame, 2> _posterFrames;
    bool _isDeployMode = false, _areVisitorsShown = true;
    bool _isItemDragged = false;
    // A finger on an item, which it soon picks up.
    struct Press {
        engine::RefPtr<engine::Widget> item;
        PickUp pickUp;
        float seconds = 0;
    };
    std::optional<Press> _press;
    std::optional<Side> _scrollsTo;  // while something is dragged to a side of the screen
};
