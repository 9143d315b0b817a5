#include "Csb/SugorokuScene/Map/CSBgArrow.h"
#include "DataModel/Game/WordParamEntity.h"
#include "Service/Game/CommonService.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

using namespace engine;

CSBgArrow::CSBgArrow(const std::vector<CaravanArrowInfo>& choices, std::optional<CaravanDirection> directionToGoal,
                     std::optional<int> stepsLeft)
    : BaseCsb("BG_arrow.csb"), _choices(choices), _directionToGoal(directionToGoal), _stepsLeft(stepsLeft) {}

// Where the road forks, and at the start of a trip, the player chooses a direction. An arrow shows each road, and a
// number how many steps the party has left. At the start of a trip, there is no number (`_stepsLeft`): the player has
// just seen it on the die.
bool CSBgArrow::init() {
    BaseCsb::init();
    need<Panel>(getCsb(), "collision_BG")->setTouchEnabled(false);  // so that the player can scroll the board
    for (const CaravanArrowInfo& choice : _choices) addArrow(choice);
    if (_stepsLeft)
        addStepCounter();
    else
        need(getCsb(), "node_BG_arrow_count")->setVisible(false);
    if (!common()->isMainTutorialFinished()) addTutorialHint();
    return true;
}

// Called for each road that the player can choose.
void CSBgArrow::addArrow(const CaravanArrowInfo& info) {
    auto* arrow = make<CSMapArrow>(info.direction);
    if (info.direction == _directionToGoal) arrow->setPinkImage();  // marks the way to the goal
    arrow->getCollision()->setTouchFunction([this, choice = info.choice](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Began) onChoose(choice);
    });
    arrow->setVisible(false);  // until show()
    addChild(arrow);
    _arrows.push_back(arrow);
}

void CSBgArrow::addStepCounter() {
    _counter = addPart<SimpleCsb>(this, need(getCsb(), "node_BG_arrow_count"), "BG_arrow_count.csb");
    need<Text>(_counter->getCsb(), "Text_01")->setText(std::to_string(*_stepsLeft));
}

void CSBgArrow::addTutorialHint() {
    _hint = make<SimpleCsb>("tutorial_text.csb");
    _hint->setPosition({320, 300});
    need<Text>(_hint->getCsb(), "Panel/Text_01")->setText(game()->getWordParam().red_arrow_desc);
    getCsb()->addChild(_hint);
}

// The arrows and the number of steps scroll with the board, unlike the dark background.
void CSBgArrow::setCaravanPos(Vec2 caravanPos) {
    for (std::size_t i = 0; i < _choices.size(); ++i) _arrows[i]->setPosition(caravanPos + _choices[i].offset);
    const Vec2 scrolled = caravanPos - _firstCaravanPos;
    getCsb()->setPosition(scrolled);
    need(getCsb(), "collision_BG")->setPosition(-scrolled);
}

// The arrows appear around the party (the "caravan"), which waits for the player to choose a road.
void CSBgArrow::show(Vec2 caravanPos) {
    _firstCaravanPos = caravanPos;  // setCaravanPos() measures from here how far the board has scrolled
    setCaravanPos(caravanPos);
    playAnimation("in");
    for (auto* arrow : _arrows) arrow->loopAnimation("wait");
    if (_counter) _counter->playAnimation("in", [this] { _counter->loopAnimation("wait"); });
    if (_hint) _hint->playAnimation("in");
}

void CSBgArrow::hide(std::function<void()> onHidden) {
    for (auto* arrow : _arrows) arrow->setVisible(false);
    leave("out", std::move(onHidden));
    if (_counter) _counter->playAnimation("out");
    if (_hint) _hint->playAnimation("out");
}
