#pragma once
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/Common/Party/CMCharaBlink.h"
#include "DataModel/Room/FurnitureCharaDTO.h"
#include "DataModel/Room/VisitCharaDTO.h"

// A visitor on a piece of furniture: one of the six main characters, in the clothes and pose of the visit, or a sub
// character (any other character). When the player has stroked a visitor enough, hearts rise from the visitor.
class RMGimmickChara : public BaseCsb {
public:
    // The delay is there so that the visitors in a room do not all move in step.
    explicit RMGimmickChara(const VisitCharaDTO& visit, float delay = 0);  // moves after `delay` seconds
    explicit RMGimmickChara(const FurnitureCharaDTO& visitor);  // creates a visitor for a preview, who stands still
    bool init() override;
    void onEnter() override;
    void onExit() override;

    std::function<void(const VisitCharaDTO&)> onTapVisitor;

    void show();  // shows the visitor, who begins to move after a delay
    void hide();  // hides the visitor, and stops the animation
    void setTouchEnabled(bool enabled) { getCollision()->setTouchEnabled(enabled); }  // true: reacts to taps
    void setShader();                                                                 // draws the visitor in grey
    const VisitCharaDTO& getVisit() const { return _visit; }
    void updateHearts(const VisitCharaDTO& visit);  // lets hearts rise if the player has stroked the visitor enough
    // Returns the area in which the player can tap the visitor.
    engine::Widget* getCollision() const { return engine::need<engine::Widget>(getCsb(), "//collision"); }

private:
    void addBlink(engine::Node* eyes);  // lets the visitor's eyes blink
    void updateLoveParticle();          // lets hearts rise from a visitor whom the player has stroked enough

    VisitCharaDTO _visit;
    float _delay = 0;
    bool _isStill = false;  // true in a preview, where the visitor neither moves nor reacts to taps
    CMCharaBlink* _blink = nullptr;
};
