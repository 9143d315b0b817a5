#pragma once
#include "Element/Sugoroku/SugorokuMap.h"
#include "Module/UI/GestureDetector.h"

// The view of the board: it moves the whole board, so that the part to be seen lies on the screen. During a walk it
// follows the party. Between throws the player drags and pinches it to look around, but never beyond the board.
class BoardCamera : public engine::Node, public GestureDetector {
public:
    bool init() override;
    void setMap(SugorokuMap* map);  // replaces the map and centres the party
    SugorokuMap* getMap() const { return _map; }

    std::function<void()> onMoved;
    std::function<bool()> canZoom;  // asked during a pinch; if empty, it always can
    engine::Vec2 getCaravanOnScreen() const;
    bool isCaravanOutOfScreen() const;
    // Whether the party is on the screen in its usual size.
    bool showsCaravan() const { return scale() == 1 && !isCaravanOutOfScreen(); }
    void follow(const std::vector<CameraMoveInfo>& moves);
    // Shows the party in the middle of the screen and in its usual size, then calls `then`.
    void doZoomOutToCenter(float seconds, std::function<void()> then = {});
    void setPosition(engine::Vec2 position) override;

protected:
    void onFingerDown() override { stopMoving(); }
    void onSwipeMoved(engine::Vec2 delta) override;
    void onDoubleTapped(engine::Vec2) override { doZoomOutToCenter(0.3f); }
    void onPinchBegan(engine::Vec2) override { _scaleAtPinch = scale(); }
    void onPinchScaled(engine::Vec2 center, float ratio) override;

private:
    struct DiffInfo {
        float left, right, top, bottom;  // how far the board has moved past each limit; negative: not yet there
    };

    void stopMoving();
    engine::Vec2 boardCenter(engine::Vec2 position) const;
    DiffInfo getDiffFromBoundary(engine::Vec2 position) const;
    bool canMoveMaptip(engine::Vec2 target);
    void correctMapPos();
    void moveImageIfPossible(engine::Vec2 target);
    void setZoomCenter(engine::Vec2 pointOnScreen);

    SugorokuMap* _map = nullptr;
    float _scaleAtPinch = 1;
};
