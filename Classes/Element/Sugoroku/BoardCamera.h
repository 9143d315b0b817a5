#pragma once
#include "Element/Sugoroku/SugorokuMap.h"
#include "Module/UI/GestureDetector.h"

// Scrolls and zooms the board. During a walk, the view follows the party; between turns, the player moves it.
class BoardCamera : public engine::Node, public GestureDetector {
public:
    bool init() override;
    void setMap(SugorokuMap* map);  // in its usual size, with the party in the middle
    SugorokuMap* getMap() const { return _map; }

    std::function<void()> onMoved;
    std::function<bool()> canZoom;
    engine::Vec2 getCaravanOnScreen() const;
    bool isCaravanOutOfScreen() const;
    bool isCaravanInView() const { return scale() == 1 && !isCaravanOutOfScreen(); }
    void followParty(const std::vector<CameraMoveInfo>& moves);
    // `then` is called half a second after the movement, or at once if `seconds` is 0.
    void doZoomOutToCenter(float seconds, std::function<void()> then = {});
    void setPosition(engine::Vec2 position) override;

protected:
    void onFingerDown() override { stopMovement(); }
    void onSwipeMoved(engine::Vec2 delta) override;
    void onDoubleTapped(engine::Vec2) override { doZoomOutToCenter(0.3f); }
    void onPinchBegan(engine::Vec2) override { _scaleAtPinch = scale(); }
    void onPinchScaled(engine::Vec2 center, float ratio) override;

private:
    // How far the view is past the limit on each side; negative: how far it can still be scrolled there.
    struct DiffInfo {
        float left, right, top, bottom;
    };

    void stopMovement();
    void centerAnchor();
    // What would be true if the board were at `position`:
    engine::Vec2 getBoardCenter(engine::Vec2 position) const;  // on the screen
    DiffInfo getDiffFromBoundary(engine::Vec2 position) const;
    bool isBeyondLimits(engine::Vec2 position) const;
    float getVerticalOvershoot(engine::Vec2 position) const;
    bool canMoveMaptip(engine::Vec2 position) const;  // not beyond the limits, and no vertical overshoot
    void moveWithinLimits(engine::Vec2 target);
    void moveImageIfPossible(engine::Vec2 target);
    void correctMapPos();
    void setScalingCenter(engine::Vec2 pointOnScreen);

    SugorokuMap* _map = nullptr;
    float _scaleAtPinch = 1;
};
