#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Board/Squares.h"
#include "engine/base/Value.h"

// The object on a square that has an effect. When the party stops there, the object plays its animation and sends an
// event. Then BoardScene carries out the effect. The event's payload holds the properties that the board's file has for
// the square.
class SGGimmick : public BaseCsb {
public:
    // Returns null for a square that has no effect on this type of board.
    static SGGimmick* create(GimmickGID square, const engine::Value& properties, BoardType board);
    // Without a layout, nothing is drawn on the square's picture.
    SGGimmick(GimmickGID square, const engine::Value& properties, const std::string& layout = "");
    bool init() override;
    GimmickGID getType() const { return _gid; }

    // Called once, to arrange the object beside the road. That runs to the upper right or else to the upper left.
    virtual void adaptToRoad(bool /*runsToUpperRight*/) {}
    virtual void startWaitAnimation();       // plays the animation for the time without the party
    virtual void startEffect();              // called when the party stops on the square
    virtual void startEffectAfterEvent() {}  // called when the effect is over
    void show();                             // shows the object again, which startEffect() has hidden

protected:
    void dispatchEffect();  // sends the event that starts the effect
    virtual engine::Value getEffectPayload() const { return _properties; }
    const engine::Value& property(const std::string& name) const { return _properties[name]; }

private:
    GimmickGID _gid;
    engine::Value _properties;
    bool _isShown = true;
};
