#include "Element/Room/RMGimmickChara.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "Module/UI/Shaders.h"
#include "Utils/MathUtil.h"
#include "Utils/Util.h"
#include "engine/base/Frame.h"
#include "engine/draw/Particles.h"

using namespace engine;

static VisitCharaDTO visitOf(const FurnitureCharaDTO& visitor) {
    VisitCharaDTO visit;
    visit.master = visitor;
    visit.charaId = visitor.charaId;
    return visit;
}

RMGimmickChara::RMGimmickChara(const VisitCharaDTO& visit, float delay)
    : BaseCsb(visit.isSubChara() ? SubCharaEntity::figureOf(visit.sub_chara_id) : visit.master.csb_name), _visit(visit),
      _delay(delay) {}

RMGimmickChara::RMGimmickChara(const FurnitureCharaDTO& visitor) : RMGimmickChara(visitOf(visitor)) { _isStill = true; }

// Visitors to the player's room react to taps. In a preview of furniture (`_isStill`), they do not.
bool RMGimmickChara::init() {
    constexpr float subCharaScale = 0.43f;
    BaseCsb::init();
    if (_visit.isSubChara()) setScale(subCharaScale);
    const char* nameOfEyes = _visit.isSubChara() ? "//node_eye" : "//eye";
    Node* eyes = find(getCsb(), nameOfEyes);
    if (eyes) addBlink(eyes);
    if (!_isStill) {
        getCollision()->setTouchFunction([this](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Ended && onTapVisitor) onTapVisitor(_visit);
        });
        getCollision()->setSwallowingTouches(false);  // the touch can also scroll the room
    }
    updateLoveParticle();
    return true;
}

// Not every figure has a layout for blinking eyes: the others borrow one.
static std::string figureWithEyes(const std::string& ownFigure, int charaId) {
    auto hasEyes = [](const std::string& figure) { return hasLayout(CMCharaBlink::eyeLayoutOf(figure)); };
    auto usualFigureOf = [](int chara) { return "C0" + std::to_string(chara) + ".csb"; };
    if (hasEyes(ownFigure)) return ownFigure;
    if (hasEyes(usualFigureOf(charaId))) return usualFigureOf(charaId);
    constexpr int firstChara = 1;
    return usualFigureOf(firstChara);
}

void RMGimmickChara::addBlink(Node* eyes) {
    _blink = addPart<CMCharaBlink>(this, eyes, figureWithEyes(getCsbName(), _visit.charaId));
}

void RMGimmickChara::onEnter() {
    BaseCsb::onEnter();
    if (_blink) _blink->startBlink();
}

void RMGimmickChara::onExit() {
    if (_blink) _blink->stopBlink();
    BaseCsb::onExit();
}

void RMGimmickChara::show() {
    setVisible(true);
    scheduleOnce(this, "delay_animation", _delay, [this] { playAnimation("wait", true); });
}

void RMGimmickChara::hide() {
    unschedule(this, "delay_animation");
    stopAnimation();
    setVisible(false);
}

void RMGimmickChara::setShader() { PWUtils::Util::applyGrayShaderToChildren(getCsb(), {152, 136, 153, 250}); }

void RMGimmickChara::updateHearts(const VisitCharaDTO& visit) {
    _visit = visit;
    updateLoveParticle();
}

void RMGimmickChara::updateLoveParticle() {
    auto* hearts = find<Particles>(getCsb(), "//Particle");
    if (!hearts) return;
    hearts->stop();  // otherwise the hearts would rise as soon as they are loaded
    const bool isStrokedEnough = _visit.isLoveFilled;
    if (_isStill || !isStrokedEnough) return;
    constexpr float maxDelay = 2;  // so that several visitors' hearts do not rise in step
    const float delay = PWUtils::MathUtil::getRandomReal(0.f, maxDelay);
    scheduleOnce(this, "delay_show", delay, [hearts] { hearts->restart(); });
}
