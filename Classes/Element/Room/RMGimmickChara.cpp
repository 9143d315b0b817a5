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

bool RMGimmickChara::init() {
    constexpr float subCharaScale = 0.43f;
    BaseCsb::init();
    if (_visit.isSubChara()) setScale(subCharaScale);
    Node* eyes = find(getCsb(), _visit.isSubChara() ? "//node_eye" : "//eye");
    if (eyes) addBlink(eyes);
    if (!_isStill) {
        getCollision()->onTouch([this](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Ended && onTapChara) onTapChara(_visit);
        });
        getCollision()->setSwallowingTouches(false);
    }
    updateLoveParticle();
    return true;
}

// The blinking eyes have a layout for each figure, that is for each of a character's clothes. Where that is missing,
// the character gets its usual eyes, or else those of the first character.
void RMGimmickChara::addBlink(Node* eyes) {
    auto hasEyes = [](const std::string& figure) { return hasLayout(CMCharaBlink::eyesOf(figure)); };
    auto usualFigure = [](int charaId) { return "C0" + std::to_string(charaId) + ".csb"; };
    std::string figure = getCsbName();
    if (!hasEyes(figure)) figure = usualFigure(_visit.charaId);
    if (!hasEyes(figure)) figure = usualFigure(1);
    _blink = addPart<CMCharaBlink>(this, eyes, figure);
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

void RMGimmickChara::updateVisit(const VisitCharaDTO& visit) {
    _visit = visit;
    updateLoveParticle();
}

// Hearts rise from a visitor whom the player has stroked enough. Each visitor's hearts begin at another time.
void RMGimmickChara::updateLoveParticle() {
    auto* hearts = find<Particles>(getCsb(), "//Particle");
    if (!hearts) return;
    hearts->stop();
    if (_isStill || !_visit.isLoveFilled) return;
    constexpr float maxDelay = 2;
    const float delay = PWUtils::MathUtil::getRandomReal(0.f, maxDelay);
    scheduleOnce(this, "delay_show", delay, [hearts] { hearts->restart(); });
}
