#pragma once
#include "Element/Sugoroku/SugorokuMap.h"
#include "Module/UI/GestureDetector.h"

// The view of the board. It moves the whole board behind the screen. During a walk, it keeps the party on the screen.
// Between turns, the player drags and pinches the board to look around, but can never leave it.
class BoardCamera : public engine::Node, public GestureDetector {
public:
    bool init() override;
    void setMap(SugorokuMap* map);  // replaces the board, and shows the party in the middle of the screen
    SugorokuMap* getMap() const { return _map; }

    std::function<void()> onMoved;
    std::function<bool()> canZoom;            // called during a pinch; returns false to prevent it
    engine::Vec2 getCaravanOnScreen() const;  // the party's position on the screen
    bool isCaravanOutOfScreen() const;        // whether the player has scrolled away from the party
    bool isCaravanInView() const { return scale() == 1 && !isCaravanOutOfScreen(); }
    void followParty(const std::vector<CameraMoveInfo>& moves);  // keeps the walking party on the screen
    // Moves and scales the board until the party is in the middle of the screen, in its usual size.
    void doZoomOutToCenter(float seconds, std::function<void()> then = {});  // scrolls back to the party
    void setPosition(engine::Vec2 position) override;

protected:
    void onFingerDown() override { stopMovement(); }
    void onSwipeMoved(engine::Vec2 delta) override;
    void onDoubleTapped(engine::Vec2) override { doZoomOutToCenter(0.3f); }
    void onPinchBegan(engine::Vec2) override { _scaleAtPinch = scale(); }
    void onPinchScaled(engine::Vec2 center, float ratio) override;

private:
    struct DiffInfo {
        float left, right, top, bottom;  // how far the board has moved past each limit; negative: not yet there
    };

    void stopMovement();                                        // ends a flick or an animation
    void centerAnchor();                                        // without moving the board
    engine::Vec2 getBoardCenter(engine::Vec2 position) const;   // on the screen, for a board at `position`
    DiffInfo getDiffFromBoundary(engine::Vec2 position) const;  // for a board at `position`
    float getExcessAtEdges(engine::Vec2 target) const;  // how far a board there would be too high; negative: too low
    bool canMoveMaptip(engine::Vec2 target);        // at a slanting edge, slides the board along it and returns false
    void correctMapPos();                           // moves the board away from the limit that it has reached
    void moveImageIfPossible(engine::Vec2 target);  // moves the board, unless it would leave the screen
    void keepWhenScaling(engine::Vec2 pointOnScreen);  // lets the board grow and shrink around this point

    SugorokuMap* _map = nullptr;
    float _scaleAtPinch = 1;
};
