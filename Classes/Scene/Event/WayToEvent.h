#pragma once
#include "SceneStackInfo.h"

// The entries that lead to an event. The first visit to its board or page goes through the event's opening story, which
// counts as seen from then on.
namespace WayToEvent {

SceneStackInfo board();  // the open event's board
SceneStackInfo page(int eventId, TransitionPW::Type transition);

}  // namespace WayToEvent
