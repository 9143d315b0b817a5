#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Board/Road.h"
#include "Service/Board/Squares.h"
#include "engine/base/Value.h"

// The object on a square that has an effect. In names, SG stands for sugoroku, the board game, and such an object is
// called a gimmick. When the party stops on the square, the object plays its animation and sends an event. Then
// BoardScene carries out the effect.
class SGGimmick : public BaseCsb {
public:
    // Returns null if this kind of square has no effect on this type of board.
    static SGGimmick* create(GimmickGID square, const engine::Value& properties, BoardType board);
    // Without a layout, the object is invisible: the player only sees the square's picture.
    SGGimmick(GimmickGID square, const engine::Value& properties, const std::string& layout = "");
    bool init() override;
    GimmickGID getType() const { return _gid; }

    // Called once, so that a subclass can move its object beside the road. `road`: UpperRight or UpperLeft.
    virtual void moveBesideRoad(CaravanDirection /*road*/) {}
    virtual void startWaitAnimation();
    virtual void startEffect();
    virtual void startEffectAfterEvent() {}  // called when the effect is over
    void show();                             // brings the object back after startEffect() has hidden it

protected:
    void dispatchEffect();
    // The payload of the event. By default, the properties that the board's file has for the square.
    virtual engine::Value getEffectPayload() const { return _properties; }
    const engine::Value& property(const std::string& name) const { return _properties[name]; }

private:
    GimmickGID _gid;
    engine::Value _properties;
    bool _isShown = true;
};
