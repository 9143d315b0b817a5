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
// Returns why no node that matches the target is visible; "" if such a node is visible.
std::string whyInvisible(const Driver::Target& target);

// Returns a point at which a finger reaches the target. If there is no such point, sets `obstacle` to the reason.
std::optional<Vec2> findTouchPoint(const Driver::Target& target, std::string& obstacle);
// Does the same, but does not tell the reason. Also returns nullopt while the game accepts no touches at all.
std::optional<Vec2> findTouchPoint(const Driver::Target& target);

}  // namespace engine
