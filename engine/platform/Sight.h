#pragma once
#include "engine/platform/Driver.h"

// These functions tell what a player can see and touch on the screen at present. The Driver needs them.
namespace engine {

std::string sceneTitle();  // "none" if no scene is running

Rect areaOf(Node* node);  // measured from the screen's bottom left corner

// The front-most visible node that matches the target, or null.
Node* findVisible(const Driver::Target& target);
// The front-most node inside `outer` that matches the target, or null. It need not be in view: a list may be scrolled
// to another row.
Node* findInside(const Node* outer, const Driver::Target& target);
// Why findVisible() returns null: no node has the target's path, or the front-most of these nodes is hidden or does not
// show the target's words.
std::string whyNotShown(const Driver::Target& target);

// A point at which a finger reaches the target, or nullopt.
std::optional<Vec2> findTouchPoint(const Driver::Target& target);
// Why findTouchPoint() returns nullopt, for example because something covers the target.
std::string whyUntouchable(const Driver::Target& target);

}  // namespace engine
