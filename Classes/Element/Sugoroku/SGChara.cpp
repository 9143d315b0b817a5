#include "Element/Sugoroku/SGChara.h"
#include "Service/Board/SugorokuService.h"
#include "Utils/StringUtil.h"
#include "engine/scene/Action.h"
#include <cmath>

using namespace engine;

static std::string layoutOf(CharaType chara) {
    return "chara_sd_" + PWUtils::StringUtil::padded(idOf(chara), 2) + ".csb";
}

SGChara::SGChara(CharaType chara, int clothesId) : BaseChara(layoutOf(chara)), _chara(chara), _clothesId(clothesId) {}

// Without given clothes, the figure wears what the player has chosen for the character.
bool SGChara::init() {
    BaseChara::init();
    const bool areClothesGiven = _clothesId != 0;
    if (areClothesGiven)
        changeClothes(_clothesId);
    else
        initClothes();
    setUpdating(true);  // update() turns the figure to the side to which it moves
    return true;
}

void SGChara::initClothes() { changeClothes(sugoroku()->getSelectedClothesId(_chara)); }

void SGChara::lookAt(Side side) {
    float width = std::abs(scaleX());
    setScale(side == Side::Left ? -width : width, scaleY());
    setClothesMirrored(side == Side::Left);
}

void SGChara::walk(IntervalAction* movement) {
    if (movement->duration() == 0) return;
    ++_runningWalks;
    setFace(FaceType::Walk);
    run(sequence({movement, call([this] { onWalkEnded(); })}));
}

void SGChara::onWalkEnded() {
    --_runningWalks;
    if (_runningWalks == 0) setFace(FaceType::Wait);
}

void SGChara::putAt(Vec2 position, CaravanDirection direction) {
    stopAllActions();
    _runningWalks = 0;
    setPosition(position);
    _lastX = position.x;  // else update() would take this for a step, and turn the figure
    const bool isLeft = direction == CaravanDirection::UpperLeft || direction == CaravanDirection::LowerLeft;
    lookAt(isLeft ? Side::Left : Side::Right);
}

void SGChara::onEnter() {
    BaseChara::onEnter();
    _lastX = position().x;
}

void SGChara::update(float) {
    const float movedBy = position().x - _lastX;
    _lastX = position().x;
    if (movedBy != 0) lookAt(movedBy < 0 ? Side::Left : Side::Right);
}
