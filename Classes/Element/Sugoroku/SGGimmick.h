#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Board/Squares.h"
#include "engine/base/Value.h"

// The object on a square that has an effect. It idles until the party arrives, and then dispatches an event for the
// board, with the square's properties from the map as its payload.
class SGGimmick : public BaseCsb {
public:
    // Returns null for a square that has no effect on this type of board.
    static SGGimmick* create(GimmickGID kind, const engine::Value& properties, BoardType board);
    // `layout` stands `height` above the square; without one the square's picture is enough.
    SGGimmick(GimmickGID kind, const engine::Value& properties, const std::string& layout = "", float height = 0);
    bool init() override;
    GimmickGID getType() const { return _kind; }

    virtual void keepOffRoad(bool /*rises*/) {}  // one that rises runs to the upper right, another to the upper left
    virtual void startWaitAnimation();
    virtual void startEffect();              // called when the party arrives
    virtual void startEffectAfterEvent() {}  // called when the board has handled the event
    void show();                             // shows it again after the party has left

protected:
    void tellBoard();                         // dispatches the event
    virtual engine::Value getEffect() const;  // its payload
    const engine::Value& property(const std::string& name) const { return _properties[name]; }

private:
    GimmickGID _kind;
    engine::Value _properties;
    float _height;
    bool _isShown = true;
};
