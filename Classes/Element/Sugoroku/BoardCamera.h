#pragma once
#include "Element/Sugoroku/SugorokuMap.h"
#include "Module/UI/GestureDetector.h"

// Shows a part of the board: it follows the party, and between throws the player drags and pinches it to look around.
// It never leaves the board.
class BoardCamera : public engine::Node, public GestureDetector {
public:
    bool init() override;
    void setMap(SugorokuMap* map);  // replaces the map and centres the party
    SugorokuMap* getMap() const { return _map; }

    std::function<void()> onMoved;
    std::function<bool()> canZoom;
    engine::Vec2 getCaravanOnScreen() const;
    bool isCaravanOutOfScreen() const;
    bool showsCaravan() const { return scale() == 1 && !isCaravanOutOfScreen(); }  // in its usual size
    void follow(const std::vector<CameraMoveInfo>& moves);
    void doZoomOutToCenter(float seconds, std::function<void()> then = {});  // back to the party
    void setPosition(engine::Vec2 position) override;

protected:
    void onFingerDown() override { stopMoving(); }
    void onSwipeMoved(engine::Vec2 delta) override;
    void onDoubleTapped(engine::Vec2) override { doZoomOutToCenter(0.3f); }
    void onPinchBegan(engine::Vec2) override { _scaleAtPinch = scale(); }
    void onPinchScaled(engine::Vec2 center, float ratio) override;

private:
    struct DiffInfo {
        float left, right, top, bottom;  // how far the board is past each limit
    };

    void stopMoving();
    engine::Vec2 boardCenter(engine::Vec2 position) const;
    DiffInfo getDiffFromBoundary(engine::Vec2 position) const;
    bool canMoveMaptip(engine::Vec2 target);
    void correctMapPos();
    void moveImageIfPossible(engine::Vec2 target);
    void anchorAt(engine::Vec2 place);

    SugorokuMap* _map = nullptr;
    float _scaleAtPinch = 1;
};
