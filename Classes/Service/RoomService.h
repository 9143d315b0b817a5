#pragma once
#include "engine/base/Ref.h"
#include <map>
#include <string>
#include <vector>

// The player's rooms, and who comes to visit.
class RoomService : public engine::Ref {
public:
    void updateVisitPlan() {}
    void validateMakeOverItem() {}
    void recallMakeOverItem() {}
    std::vector<long> getLocalPushNewCharaInfo(long) { return {}; }
    std::map<std::string, long> getLocalPushSubCharaInfo(long) { return {}; }
};
