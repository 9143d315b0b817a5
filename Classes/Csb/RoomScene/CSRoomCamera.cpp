#include "Csb/RoomScene/CSRoomCamera.h"
#include <algorithm>

using namespace engine;

static constexpr Size screen{640, 1136};  // for which the layouts are designed

static void callOnlyOnce(auto& callback, const auto&... arguments) {
    const auto call = std::exchange(callback, nullptr);
    notify(call, arguments...);
}

// The frame opens when the player has chosen a visitor to photograph.
bool CSRoomCamera::init() {
    constexpr Vec2 lowerLeft{0, 0}, lowerRight{1, 0}, upperRight{1, 1};
    BaseCsb::init();
    _frame = need<Widget>(getCsb(), "size");
    _frame->setTouchFunction([this](Widget*, TouchPhase phase) { onDrag(phase); });
    _sizeBeforeDrag = _smallestSize = _frame->size();

    addCornerButton("btn_close", upperRight)->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) callOnlyOnce(onTapClose);
    });
    addCornerButton("btn_camera", lowerLeft)->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) callOnlyOnce(onTapCapture, getWorldPanelRect());
    });
    addCornerButton("btn_scale", lowerRight)->setTouchFunction([this](Widget* button, TouchPhase phase) {
        onTapScale(button, phase);
    });
    return true;
}

// moveButtonsToCorners() keeps the button's present distance from the corner.
Widget* CSRoomCamera::addCornerButton(const char* buttonName, Vec2 corner) {
    auto* button = need<Widget>(getCsb(), buttonName);
    _cornerButtons.push_back({button, corner, button->position() - getCornerPosition(corner)});
    return button;
}

Vec2 CSRoomCamera::getCornerPosition(Vec2 corner) const {
    const Rect frame = _frame->boundingBox();
    return {frame.x + frame.width * corner.x, frame.y + frame.height * corner.y};
}

// If a second finger comes down, the frame follows only that one.
void CSRoomCamera::onDrag(TouchPhase phase) {
    Touch* finger = _frame->touch();
    if (phase == TouchPhase::Began) _finger = finger;
    const bool isOlderFinger = finger != _finger.get();
    if (isOlderFinger) return;
    if (phase == TouchPhase::Moved) moveWithFinger();
    const bool isLifted = phase == TouchPhase::Ended || phase == TouchPhase::Cancelled;
    if (isLifted) notify(onReleased);
}

void CSRoomCamera::moveWithFinger() {
    const Vec2 distance = _finger->delta();
    setPosition(position() + distance);
    notify(onMoved, getWorldRect(), distance.x);
}

// `_sizeBeforeDrag` only changes when the finger is lifted, as the drag counts from where it came down.
void CSRoomCamera::onTapScale(const Widget* button, TouchPhase phase) {
    if (phase == TouchPhase::Began) return;
    changePanelSize(button->touchLocation() - button->touchStart());
    const bool isReleased = phase != TouchPhase::Moved;
    if (isReleased) _sizeBeforeDrag = _frame->size();
}

// Width and height grow by the same number of points, until one of them fills the screen.
static float getLargestWidth(Size smallest) {
    const float maxGrowth = std::min(screen.width - smallest.width, screen.height - smallest.height);
    return smallest.width + maxGrowth;
}

// A drag to the right or down makes the frame larger.
void CSRoomCamera::changePanelSize(Vec2 dragged) {
    const bool isHorizontal = std::abs(dragged.x) > std::abs(dragged.y);
    const float wantedGrowth = isHorizontal ? dragged.x : -dragged.y;  // `y` counts upwards
    const float maxWidth = getLargestWidth(_smallestSize);
    const float width = std::clamp(_sizeBeforeDrag.width + wantedGrowth, _smallestSize.width, maxWidth);
    const float growth = width - _sizeBeforeDrag.width;
    _frame->setSize({width, _sizeBeforeDrag.height + growth});
    setPosition(position());  // moves the resized frame back onto the screen, if necessary
}

// Clamps `middle`, so that a range of this length around it stays between `from` and `to`.
static float keepWithin(float middle, float length, float from, float to) {
    return std::max(std::min(middle, to - length / 2), from + length / 2);
}

void CSRoomCamera::setPosition(Vec2 wanted) {
    constexpr float footerHeight = 100;
    if (!_frame) {  // before init()
        BaseCsb::setPosition(wanted);
        return;
    }
    const Size frame = _frame->size();
    BaseCsb::setPosition({keepWithin(wanted.x, frame.width, 0, screen.width),
                          keepWithin(wanted.y, frame.height, footerHeight, screen.height)});
    moveButtonsToCorners();
}

// At the edge of the screen, a button leaves its corner of the frame, to stay on the screen.
void CSRoomCamera::moveButtonsToCorners() {
    // The edges of the screen. Like the buttons' positions, they are relative to this node.
    const float left = -position().x, right = left + screen.width;
    const float bottom = -position().y, top = bottom + screen.height;
    for (const auto& [button, corner, offset] : _cornerButtons) {
        const Vec2 wanted = getCornerPosition(corner) + offset;
        const Size size = button->size();
        button->setPosition(
            {keepWithin(wanted.x, size.width, left, right), keepWithin(wanted.y, size.height, bottom, top)});
    }
}

static Rect worldRect(const Node* node) {
    Size size = node->size();
    return node->toWorld().apply(Rect{0, 0, size.width, size.height});
}

Rect CSRoomCamera::getWorldPanelRect() const { return worldRect(_frame); }

Rect CSRoomCamera::getWorldRect() const {
    Rect whole = getWorldPanelRect();
    for (const CornerButton& corner : _cornerButtons) whole = whole.unite(worldRect(corner.button));
    return whole;
}
