#pragma once
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/Common/Party/CMCharaBlink.h"
#include "DataModel/Room/FurnitureCharaDTO.h"
#include "DataModel/Room/VisitCharaDTO.h"

// A visitor on a piece of furniture: one of the six main characters, in the clothes and pose of the visit, or a sub
// character (any other character). When the player has stroked a visitor enough, hearts rise from the visitor.
class RMGimmickChara : public BaseCsb {
public:
    // `delay`: the seconds until the visitor begins to move. Else all visitors in a room would move in step.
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
    bool _isStill = false;  // in a preview: the visitor neither moves nor reacts to taps
    CMCharaBlink* _blink = nullptr;
};
