#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>

// Lets the screens show what the player owns now: GameEvent::ownedChanged follows in the next frame, once for all
// changes. changeBalance() calls this itself; a service calls it after any other change.
void tellOwnedChanged();

// Changes how many of something the player owns: never to less than none, and never to more than can be counted.
template <class Count> void changeBalance(Count& balance, std::int64_t change) {
    constexpr std::int64_t most = std::numeric_limits<Count>::max();
    const std::int64_t before = std::max<Count>(balance, 0);
    balance = static_cast<Count>(change > most - before ? most : std::max<std::int64_t>(before + change, 0));
    tellOwnedChanged();
}

// While one exists, GameEvent::ownedChanged waits. So no header shows a prize before the player has been told of it.
class HeldCounts {
public:
    HeldCounts();
    ~HeldCounts();
    HeldCounts(const HeldCounts&) = delete;
    HeldCounts& operator=(const HeldCounts&) = delete;
};
