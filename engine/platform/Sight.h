#pragma once
#include "engine/platform/Driver.h"

// These functions tell what a player can see and touch on the screen at present. The Driver needs them.
namespace engine {

std::string sceneTitle();  // returns the title of the running scene

Rect areaOf(Node* node);  // returns the node's rectangle, measured from the screen's bottom left corner

// Returns the front-most visible node that matches the target, or null.
Node* findVisible(const Driver::Target& target);
// Returns the front-most node inside `outer` that matches the target, or null. The node need not be in view: a list may
// be scrolled to another row.
Node* findInside(const Node* outer, const Driver::Target& target);
// Returns why findVisible() returns null: no node has the target's path, or the front-most of these nodes is hidden or
// does not show the target's words.
std::string whyNotShown(const Driver::Target& target);

// Returns a point at which a finger reaches the target, or nullopt.
std::optional<Vec2> findTouchPoint(const Driver::Target& target);
// Returns why findTouchPoint() returns nullopt, for example because something covers the target.
std::string whyUntouchable(const Driver::Target& target);

}  // namespace engine
