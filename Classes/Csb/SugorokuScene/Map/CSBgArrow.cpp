#include "Csb/SugorokuScene/Map/CSBgArrow.h"
#include "DataModel/Game/WordParamEntity.h"
#include "Service/Game/CommonService.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

using namespace engine;

CSBgArrow::CSBgArrow(const std::vector<CaravanArrowInfo>& ways, std::optional<CaravanDirection> wayToGoal,
                     std::optional<int> stepsLeft)
    : BaseCsb("BG_arrow.csb"), _ways(ways), _wayToGoal(wayToGoal), _stepsLeft(stepsLeft) {}

bool CSBgArrow::init() {
    BaseCsb::init();
    need<Panel>(getCsb(), "collision_BG")->setTouchEnabled(false);  // lets the player scroll the board
    for (auto& way : _ways) {
        auto* arrow = make<CSMapArrow>(way.direction);
        if (way.direction == _wayToGoal) arrow->setPinkImage();
        arrow->getCollision()->onTouch([this, choice = way.choice](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Began) onChoose(choice);
        });
        arrow->setVisible(false);
        addChild(arrow);
        _arrows.push_back(arrow);
    }
    if (_stepsLeft) {
        _counter = addPart<SimpleCsb>(this, need(getCsb(), "node_BG_arrow_count"), "BG_arrow_count.csb");
        need<Text>(_counter->getCsb(), "Text_01")->setText(std::to_string(*_stepsLeft));
    } else {
        need(getCsb(), "node_BG_arrow_count")->setVisible(false);
    }
    if (!common()->isMainTutorialFinished()) {
        _hint = make<SimpleCsb>("tutorial_text.csb");
        _hint->setPosition({320, 300});
        need<Text>(_hint->getCsb(), "Panel/Text_01")->setText(game()->getWordParam().red_arrow_desc);
        getCsb()->addChild(_hint);
    }
    return true;
}

void CSBgArrow::setCaravanPos(Vec2 place) {
    for (std::size_t i = 0; i < _ways.size(); ++i) _arrows[i]->setPosition(place + _ways[i].offset);
    getCsb()->setPosition(place - _home);
    need(getCsb(), "collision_BG")->setPosition(_home - place);  // the whole screen stays dim
}

void CSBgArrow::show(Vec2 caravan) {
    _home = caravan;
    setCaravanPos(caravan);
    playAnimation("in");
    for (auto* arrow : _arrows) arrow->playAnimation("wait", true);
    if (_counter) _counter->playAnimation("in", false, [this] { _counter->playAnimation("wait", true); });
    if (_hint) _hint->playAnimation("in");
}

void CSBgArrow::hide(Ended hidden) {
    for (auto* arrow : _arrows) arrow->setVisible(false);
    leave("out", std::move(hidden));
    if (_counter) _counter->playAnimation("out");
    if (_hint) _hint->playAnimation("out");
}
