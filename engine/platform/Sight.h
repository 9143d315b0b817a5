#pragma once
#include "engine/platform/Driver.h"

// For the Driver: what a player can see and touch on the screen at present.
namespace engine {

std::string sceneTitle();  // "none" if no scene is running

Rect areaOf(Node* node);  // on the screen, from the bottom left

// The front-most visible node, or null.
Node* findVisible(const Driver::Target& target);
// The front-most node inside `outer`, or null. It may be out of view, in a list that has to be scrolled.
Node* findInside(const Node* outer, const Driver::Target& target);
// Why findVisible() returns null: the path leads nowhere, or the front-most node there is hidden or has other words.
std::string whyNotShown(const Driver::Target& target);

std::optional<Vec2> findTouchPoint(const Driver::Target& target);
// Names what covers the target, for example.
std::string whyUntouchable(const Driver::Target& target);

}  // namespace engine
