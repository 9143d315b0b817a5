#pragma once
#include "SceneStackInfo.h"

// An event begins with a story. Whoever goes to its board or its page for the first time is led through that story,
// which counts as told from here on.
namespace WayToEvent {

SceneStackInfo board();  // of the open event
SceneStackInfo page(int eventId, TransitionPW::Type transition);

}  // namespace WayToEvent
