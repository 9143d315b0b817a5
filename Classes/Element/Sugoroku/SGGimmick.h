#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Board/Squares.h"
#include "engine/base/Value.h"

// The object on a square that has an effect. When the party arrives, it plays its animation and dispatches an event:
// the board's screen then carries out the effect. The event's payload are the square's properties from the map.
class SGGimmick : public BaseCsb {
public:
    // Returns null for a square that has no effect on this type of board.
    static SGGimmick* create(GimmickGID gid, const engine::Value& properties, BoardType board);
    // Without a layout, nothing is drawn on the square's picture.
    SGGimmick(GimmickGID gid, const engine::Value& properties, const std::string& layout = "");
    bool init() override;
    GimmickGID getType() const { return _gid; }

    // The road through the square runs to the upper right, or else to the upper left.
    virtual void adaptToRoad(bool /*runsToUpperRight*/) {}
    virtual void startWaitAnimation();
    virtual void startEffect();              // called when the party arrives
    virtual void startEffectAfterEvent() {}  // called when the effect is over
    void show();                             // call this when the party has left: startEffect() hides the object

protected:
    void dispatchEffect();
    virtual engine::Value getEffect() const { return _properties; }  // the payload of the event
    const engine::Value& property(const std::string& name) const { return _properties[name]; }

private:
    GimmickGID _gid;
    engine::Value _properties;
    bool _isShown = true;
};
