#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Board/Road.h"
#include "Service/Board/Squares.h"
#include "engine/base/Value.h"

// The object on a square with an effect; in names, a gimmick. When the party stops there, the object plays its
// animation and sends an event, and BoardScene carries out the effect. SG is short for sugoroku, the board game.
class SGGimmick : public BaseCsb {
public:
    // Null if the square has no effect on this type of board.
    static SGGimmick* create(GimmickGID square, const engine::Value& properties, BoardType board);
    // Without a layout, only the square's picture is visible.
    SGGimmick(GimmickGID square, const engine::Value& properties, const std::string& layout = "");
    bool init() override;
    GimmickGID getType() const { return _gid; }

    // For objects that the party would cover. `road`: UpperRight or UpperLeft.
    virtual void moveBesideRoad(CaravanDirection /*road*/) {}
    virtual void startWaitAnimation();
    virtual void startEffect();
    virtual void startEffectAfterEvent() {}
    void show();  // startEffect() may have hidden the object

protected:
    void dispatchEffect();
    // Sent with the square's GameEvent.
    virtual engine::Value getEffectPayload() const { return _properties; }
    const engine::Value& property(const std::string& name) const { return _properties[name]; }

private:
    GimmickGID _gid;
    engine::Value _properties;
    bool _isShown = true;
};
