#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Board/Road.h"
#include "Service/Board/Squares.h"
#include "engine/base/Value.h"

// The object on a square that has an effect. In names, SG stands for sugoroku, the board game, and such an object is
// called a gimmick. When the party stops on the square, the object plays its animation and sends an event. Then
// BoardScene carries out the effect. The event's payload holds the properties that the board's file has for the square.
class SGGimmick : public BaseCsb {
public:
    // Creates the object for this kind of square. Returns null if such a square has no effect on this type of board.
    static SGGimmick* create(GimmickGID square, const engine::Value& properties, BoardType board);
    // An object without a layout is invisible: the player only sees the square's picture.
    SGGimmick(GimmickGID square, const engine::Value& properties, const std::string& layout = "");
    bool init() override;
    GimmickGID getType() const { return _gid; }  // returns the kind of the square

    // Called once. `road` is the road's direction on this square: UpperRight or UpperLeft.
    virtual void moveBesideRoad(CaravanDirection /*road*/) {}  // a subclass can move its object beside the road
    virtual void startWaitAnimation();                         // plays the object's idle animation again and again
    virtual void startEffect();              // starts the square's effect; called when the party has stopped there
    virtual void startEffectAfterEvent() {}  // plays a last animation when the effect is over
    void show();                             // shows the object again, after startEffect() has hidden it

protected:
    void dispatchEffect();  // sends the event with which BoardScene starts the effect
    // Returns the payload of that event. By default, these are the square's properties.
    virtual engine::Value getEffectPayload() const { return _properties; }
    // Returns a property that the board's file has for the square.
    const engine::Value& property(const std::string& name) const { return _properties[name]; }

private:
    GimmickGID _gid;
    engine::Value _properties;
    bool _isShown = true;
};
