#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Board/Squares.h"
#include "engine/base/Value.h"

// The object on a square that has an effect. It idles until the party arrives, and then dispatches an event for the
// board, with the square's properties from the map as its payload.
class SGGimmick : public BaseCsb {
public:
    // Returns null for a square that has no effect on this type of board.
    static SGGimmick* create(GimmickGID gid, const engine::Value& properties, BoardType board);
    // Without a layout, the square's picture is enough.
    SGGimmick(GimmickGID gid, const engine::Value& properties, const std::string& layout = "");
    bool init() override;
    GimmickGID getType() const { return _gid; }

    virtual void keepOffRoad(bool /*rises*/) {}  // one that rises runs to the upper right, another to the upper left
    virtual void startWaitAnimation();
    virtual void startEffect();              // called when the party arrives
    virtual void startEffectAfterEvent() {}  // called when the board has handled the event
    void show();                             // shows it again after the party has left

protected:
    void tellBoard();                                                // dispatches the event
    virtual engine::Value getEffect() const { return _properties; }  // its payload
    const engine::Value& property(const std::string& name) const { return _properties[name]; }

private:
    GimmickGID _gid;
    engine::Value _properties;
    bool _isShown = true;
};
