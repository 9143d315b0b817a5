#include "SampleWeek.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include <cstdlib>
#include <ctime>
#include <gtest/gtest.h>

namespace {

void setClock(Day day, double hour) {
    // 2024/12/28 in Japan. The week lies in the past, so that no event is open that is added to the game later.
    constexpr double saturday = 1'735'311'600;
    engine::shiftDeviceTime(saturday + (static_cast<int>(day) * 24 + hour) * 3600 - engine::deviceTime());
}

class AlwaysTheSameDay : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { setClock(Day::Festival, 12); }
};

[[maybe_unused]] const bool listening = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new AlwaysTheSameDay);
    return true;
}();

}  // namespace

void goToDay(Day day, double hour) {
    setClock(day, hour);
    PlayerEntity& player = *GameManager::getInstance()->_playerEntity;
    player.last_launched_at = player.last_master_loaded_at = PWUtils::TimeUtil::getNow();
}

void setTimeZone(const std::string& zone) {
    setenv("TZ", zone.c_str(), 1);
    tzset();
}
