#pragma once
#include "engine/platform/Driver.h"

// Finds what a player can see and touch on the screen right now. The Driver is built on this.
namespace engine {

// The running scene's title. A plain scene that only wraps another takes the inner one's title.
std::string sceneTitle();

Rect areaOf(Node* node);  // in the world

// The front-most of the target's nodes that the player sees, or null.
Node* findVisible(const Driver::Target& target);
// The front-most match inside `outer`, such as a list, even if it is scrolled out of sight.
Node* findInside(const Node* outer, const Driver::Target& target);
// Why the player does not see the target and its words; "" when they are seen.
std::string whyInvisible(const Driver::Target& target);

// A point at which a finger reaches the target. When there is none, `obstacle` says why.
std::optional<Vec2> findTouchPoint(const Driver::Target& target, std::string& obstacle);
// A point at which a finger reaches the target; nullopt when there is none, or while the input is disabled.
std::optional<Vec2> findTouchPoint(const Driver::Target& target);

}  // namespace engine
