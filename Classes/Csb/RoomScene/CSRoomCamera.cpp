#include "Csb/RoomScene/CSRoomCamera.h"
#include <algorithm>

using namespace engine;

static constexpr Size screen{640, 1136};

bool CSRoomCamera::init() {
    BaseCsb::init();
    _panel = need<Widget>(getCsb(), "size");
    _panel->onTouch([this](Widget*, TouchPhase phase) { onDrag(phase); });
    _size = _smallestSize = _panel->size();

    auto addHandle = [this](const char* name, Vec2 corner) {
        auto* button = need<Widget>(getCsb(), name);
        Rect frame = _panel->boundingBox();
        Vec2 at{frame.x + frame.width * corner.x, frame.y + frame.height * corner.y};
        _handles.push_back({button, corner, button->position() - at});
        return button;
    };
    auto onTap = [](Widget* button, auto callback) {
        button->onTouch([callback](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Ended) callback();
        });
    };
    onTap(addHandle("btn_close", {1, 1}), [this] { notify(std::exchange(onTapClose, {})); });
    onTap(addHandle("btn_camera", {0, 0}), [this] { notify(std::exchange(onTapCapture, {}), getWorldPanelRect()); });
    addHandle("btn_scale", {1, 0})->onTouch([this](Widget*, TouchPhase phase) { onTapScale(phase); });
    return true;
}

void CSRoomCamera::onDrag(TouchPhase phase) {
    if (phase == TouchPhase::Began) _start = _finger = _panel->touchStart();
    if (_panel->touchStart() != _start) return;  // of two fingers, the last one drags
    Vec2 way = _panel->touchLocation() - std::exchange(_finger, _panel->touchLocation());
    if (phase == TouchPhase::Moved) {
        setPosition(position() + way);
        notify(onMoved, getWorldRect(), way.x);
    } else if (phase != TouchPhase::Began && onReleased) {
        onReleased();
    }
}

void CSRoomCamera::onTapScale(TouchPhase phase) {
    Widget* handle = _handles.back().button;
    if (phase == TouchPhase::Began) return;
    changePanelSize(handle->touchLocation() - handle->touchStart());
    if (phase != TouchPhase::Moved) _size = _panel->size();
}

// Dragging right or down enlarges the frame, in width and height alike, up to the size of the screen.
void CSRoomCamera::changePanelSize(Vec2 dragged) {
    float growth = std::abs(dragged.y) < std::abs(dragged.x) ? dragged.x : -dragged.y;
    float largest = std::min(screen.width - _smallestSize.width, screen.height - _smallestSize.height);
    growth = std::clamp(growth, _smallestSize.width - _size.width, largest + _smallestSize.width - _size.width);
    _panel->setSize({_size.width + growth, _size.height + growth});
    setPosition(position());
}

void CSRoomCamera::setPosition(Vec2 place) {
    constexpr float bottom = 100;
    BaseCsb::setPosition(place);
    if (!_panel) return;
    Size frame = _panel->size();
    auto clampTo = [](float middle, float length, float from, float to) {
        return std::max(std::min(middle, to - length / 2), from + length / 2);
    };
    BaseCsb::setPosition(
        {clampTo(place.x, frame.width, 0, screen.width), clampTo(place.y, frame.height, bottom, screen.height)});
    placeHandles();
}

// The buttons jut out over the frame, but not over the edge of the screen.
void CSRoomCamera::placeHandles() {
    const Rect frame = _panel->boundingBox();
    for (const auto& [button, corner, offset] : _handles) {
        const Vec2 place = Vec2{frame.x + frame.width * corner.x, frame.y + frame.height * corner.y} + offset;
        const Vec2 half{button->size().width / 2, button->size().height / 2}, origin = position();
        button->setPosition({std::clamp(place.x, half.x - origin.x, screen.width - half.x - origin.x),
                             std::clamp(place.y, half.y - origin.y, screen.height - half.y - origin.y)});
    }
}

static Rect worldRect(const Node* node) {
    Size size = node->size();
    return node->toWorld().apply(Rect{0, 0, size.width, size.height});
}

Rect CSRoomCamera::getWorldPanelRect() const { return worldRect(_panel); }

Rect CSRoomCamera::getWorldRect() const {
    Rect all = getWorldPanelRect();
    for (const Handle& handle : _handles) all = all.unite(worldRect(handle.button));
    return all;
}
