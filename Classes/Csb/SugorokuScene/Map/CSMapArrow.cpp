#include "Csb/SugorokuScene/Map/CSMapArrow.h"
#include "engine/draw/Sprite.h"

using namespace engine;

// One row for each CaravanDirection
static constexpr struct {
    const char* name;  // the name of the layout's file, and of its node with the picture
    const char* pink;  // for an arrow that leads to the goal
} pictures[] = {{"arrow_03", "arrow_07.png"},
                {"arrow_04", "arrow_08.png"},
                {"arrow_02", "arrow_06.png"},
                {"arrow_01", "arrow_05.png"}};

CSMapArrow::CSMapArrow(CaravanDirection direction)
    : BaseCsb(pictures[static_cast<int>(direction)].name + std::string(".csb")), _direction(direction) {}

// A picture gets no touches, so an invisible panel covers the arrow.
bool CSMapArrow::init() {
    BaseCsb::init();
    auto* sprite = need<Sprite>(getCsb(), pictures[static_cast<int>(_direction)].name);
    _collision = make<Panel>();
    _collision->setSize(sprite->size());
    _collision->setTouchEnabled(true);
    sprite->addChild(_collision);
    return true;
}

void CSMapArrow::setPinkImage() {
    auto& picture = pictures[static_cast<int>(_direction)];
    need<Sprite>(getCsb(), picture.name)->setPicture(picture.pink);
    setName("to_goal");  // the tests find the way by this name
}
