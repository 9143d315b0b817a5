#pragma once
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/Common/Party/CMCharaBlink.h"
#include "DataModel/Room/FurnitureCharaDTO.h"
#include "DataModel/Room/VisitCharaDTO.h"

// Somebody on a piece of furniture: one of the travellers, in the clothes and the pose of the visit, or one of their
// friends. Hearts rise from whom the player has stroked enough.
class RMGimmickChara : public BaseCsb {
public:
    // Begins to move after `delay` seconds, so that several do not move alike.
    explicit RMGimmickChara(const VisitCharaDTO& visit, float delay = 0);
    explicit RMGimmickChara(const FurnitureCharaDTO& visitor);  // in a preview: stands still and cannot be touched
    bool init() override;
    void onEnter() override;
    void onExit() override;

    std::function<void(const VisitCharaDTO&)> onTapChara;

    void show();
    void hide();
    void setTouchEnabled(bool enabled) { getCollision()->setTouchEnabled(enabled); }
    void setShader();  // grey
    const VisitCharaDTO& getVisit() const { return _visit; }
    void updateVisit(const VisitCharaDTO& visit);
    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "//collision"); }

private:
    void addBlink(engine::Node* eyes);
    void updateLoveParticle();

    VisitCharaDTO _visit;
    float _delay = 0;
    bool _isStill = false;
    CMCharaBlink* _blink = nullptr;
};
