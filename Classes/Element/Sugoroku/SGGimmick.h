#pragma once
#include "Element/Sugoroku/GimmickGID.h"
#include "Module/UI/BaseCsb.h"
#include "engine/base/Value.h"

// What stands on a square and does something. It idles until the party arrives, and then tells the board by an event
// what follows; the event brings along what the board's map says about the square.
class SGGimmick : public BaseCsb {
public:
    // Null for squares that do nothing on such a board.
    static SGGimmick* create(GimmickGID kind, const engine::Value& properties, BoardType board);
    bool init() override;
    GimmickGID getType() const { return _kind; }

    virtual void startWaitAnimation();
    virtual void startEffect();              // the party has arrived
    virtual void startEffectAfterEvent() {}  // the board has done its part
    void show();                             // again, once the party has left

protected:
    SGGimmick(GimmickGID kind, const engine::Value& properties, std::string layout);
    const engine::Value& property(const std::string& name) const { return _properties[name]; }

private:
    GimmickGID _kind;
    engine::Value _properties;
    bool _isShown = true;
};
