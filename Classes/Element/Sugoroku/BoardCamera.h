#pragma once
#include "Element/Sugoroku/SugorokuMap.h"
#include "Module/UI/GestureDetector.h"

// Scrolls and zooms the board. During a walk, the view follows the party. Between turns, the player can drag and pinch
// the board.
class BoardCamera : public engine::Node, public GestureDetector {
public:
    bool init() override;
    void setMap(SugorokuMap* map);  // shows another board, with the party in the middle of the screen
    SugorokuMap* getMap() const { return _map; }

    std::function<void()> onMoved;            // called when the board has moved on the screen
    std::function<bool()> canZoom;            // called during a pinch; returns false to prevent the zoom
    engine::Vec2 getCaravanOnScreen() const;  // returns the party's position on the screen
    bool isCaravanOutOfScreen() const;        // returns whether the player has scrolled away from the party
    // Returns whether the party is on the screen, and the board has its usual size.
    bool isCaravanInView() const { return scale() == 1 && !isCaravanOutOfScreen(); }
    void followParty(const std::vector<CameraMoveInfo>& moves);  // scrolls along with the walking party
    // Scrolls back to the party, returns the board to its usual size, and then calls `then`.
    void doZoomOutToCenter(float seconds, std::function<void()> then = {});
    void setPosition(engine::Vec2 position) override;

protected:
    void onFingerDown() override { stopMovement(); }
    void onSwipeMoved(engine::Vec2 delta) override;
    void onDoubleTapped(engine::Vec2) override { doZoomOutToCenter(0.3f); }
    void onPinchBegan(engine::Vec2) override { _scaleAtPinch = scale(); }
    void onPinchScaled(engine::Vec2 center, float ratio) override;

private:
    // How far the view is past the limit for scrolling on each side of the board; negative: how far the player can
    // still scroll to that side.
    struct DiffInfo {
        float left, right, top, bottom;
    };

    void stopMovement();  // stops the board at once, whether it is animated or glides after a swipe
    void centerAnchor();  // from now on, the board grows and shrinks around its middle
    // These functions tell what would be the case if the board were at `position`.
    engine::Vec2 getBoardCenter(engine::Vec2 position) const;   // returns where the board's middle is on the screen
    DiffInfo getDiffFromBoundary(engine::Vec2 position) const;  // returns how far the view is past the limits
    bool isBeyondLimits(engine::Vec2 position) const;           // returns whether the view is past any limit
    // Returns how far down the board has to move so that the middle of the screen is between the board's slanting
    // edges; negative: up.
    float getVerticalOvershoot(engine::Vec2 position) const;
    bool canMoveMaptip(engine::Vec2 position) const;    // returns whether the view would be within all limits
    void moveWithinLimits(engine::Vec2 target);         // moves the board there, or as near as its slanting edges allow
    void moveImageIfPossible(engine::Vec2 target);      // moves the board there, unless the view would leave the board
    void correctMapPos();                               // moves the board back inside its limits
    void setScalingCenter(engine::Vec2 pointOnScreen);  // lets the board grow and shrink around this point

    SugorokuMap* _map = nullptr;
    float _scaleAtPinch = 1;
};
