#pragma once
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/Common/Party/CMCharaBlink.h"
#include "DataModel/Room/FurnitureCharaDTO.h"
#include "DataModel/Room/VisitCharaDTO.h"

// A visitor on a piece of furniture: a traveller, in the clothes and pose of the visit, or a sub character. When the
// player has stroked a visitor enough, hearts rise from it.
class RMGimmickChara : public BaseCsb {
public:
    // Starts its animation after `delay` seconds, so that several visitors do not move in step.
    explicit RMGimmickChara(const VisitCharaDTO& visit, float delay = 0);
    explicit RMGimmickChara(const FurnitureCharaDTO& visitor);  // for a preview: does not move or react to touches
    bool init() override;
    void onEnter() override;
    void onExit() override;

    std::function<void(const VisitCharaDTO&)> onTapChara;

    void show();  // also starts the animation, after a delay
    void hide();  // also stops the animation
    void setTouchEnabled(bool enabled) { getCollision()->setTouchEnabled(enabled); }
    void setShader();  // draws the visitor in grey
    const VisitCharaDTO& getVisit() const { return _visit; }
    void updateVisit(const VisitCharaDTO& visit);  // call this when the player has stroked the visitor enough
    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "//collision"); }

private:
    void addBlink(engine::Node* eyes);  // lets the visitor's eyes blink
    void updateLoveParticle();          // lets hearts rise from a visitor whom the player has stroked enough

    VisitCharaDTO _visit;
    float _delay = 0;
    bool _isStill = false;
    CMCharaBlink* _blink = nullptr;
};
