#pragma once
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/Common/Party/CMCharaBlink.h"
#include "DataModel/Room/FurnitureCharaDTO.h"
#include "DataModel/Room/VisitCharaDTO.h"

// A visitor on furniture: a main or a sub character. Hearts rise once the player has stroked the visitor enough.
class RMGimmickChara : public BaseCsb {
public:
    // `delay`: seconds until the visitor moves, so that a room's visitors do not move in step.
    explicit RMGimmickChara(const VisitCharaDTO& visit, float delay = 0);
    explicit RMGimmickChara(const FurnitureCharaDTO& visitor);  // for a preview
    bool init() override;
    void onEnter() override;
    void onExit() override;

    std::function<void(const VisitCharaDTO&)> onTapVisitor;

    void show();
    void hide();
    void setTouchEnabled(bool enabled) { getCollision()->setTouchEnabled(enabled); }
    void setShader();  // draws the visitor in grey
    const VisitCharaDTO& getVisit() const { return _visit; }
    void updateHearts(const VisitCharaDTO& visit);
    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "//collision"); }

private:
    void addBlink(engine::Node* eyes);
    void updateLoveParticle();

    VisitCharaDTO _visit;
    float _delay = 0;
    bool _isStill = false;  // in a preview: neither moves nor reacts to taps
    CMCharaBlink* _blink = nullptr;
};
