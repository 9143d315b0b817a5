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

bool SGChara::init() {
    BaseChara::init();
    if (_clothesId)
        changeClothes(_clothesId);
    else
        initClothes();
    setUpdating(true);
    return true;
}

void SGChara::initClothes() { changeClothes(sugoroku()->getSelectedClothesId(_chara)); }

void SGChara::lookAt(Side side) {
    float width = std::abs(scaleX());
    setScale(side == Side::Left ? -width : width, scaleY());
    showSide(side == Side::Left);
}

void SGChara::walk(IntervalAction* way) {
    if (way->duration() == 0) return;
    ++_walks;
    setFace(FaceType::Walk);
    run(sequence({way, call([this] {
                      if (--_walks == 0) setFace(FaceType::Wait);
                  })}));
}

void SGChara::place(Vec2 position, CaravanDirection direction) {
    stopAllActions();
    _walks = 0;
    setPosition(position);
    _lastX = position.x;
    const bool isLeft = direction == CaravanDirection::UpperLeft || direction == CaravanDirection::LowerLeft;
    lookAt(isLeft ? Side::Left : Side::Right);
}

void SGChara::onEnter() {
    BaseChara::onEnter();
    _lastX = position().x;
}

void SGChara::update(float) {
    float moved = position().x - std::exchange(_lastX, position().x);
    if (moved != 0) lookAt(moved < 0 ? Side::Left : Side::Right);
}
