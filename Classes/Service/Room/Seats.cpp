#include "Service/Room/Seats.h"
#include "Utils/Random.h"
#include "Utils/StringUtil.h"

void Seats::remove(int seat) {
    std::erase(_front, seat);
    std::erase(_back, seat);
}

bool Seats::has(int seat) const { return std::ranges::count(_front, seat) + std::ranges::count(_back, seat) > 0; }

// Takes a random seat among those that the rule allows. Returns 0 if no allowed seat is free.
int Seats::take(const std::string& rule) {
    // "F" means the front seats, "B" the back seats, and "R" the seats of a random side.
    if (rule == "F") return takeOneOf(_front);
    if (rule == "B") return takeOneOf(_back);
    if (rule == "R") {
        const bool prefersFront = PWUtils::MathUtil::getRandomInteger(0, 1) == 1;  // has no effect if one side is full
        if (_front.empty()) return takeOneOf(_back);
        if (_back.empty()) return takeOneOf(_front);
        return takeOneOf(prefersFront ? _front : _back);
    }
    std::vector<int> allowed = PWUtils::StringUtil::split_int(rule, ",");  // the numbers of seats, such as "1,2"
    std::erase_if(allowed, [this](int seat) { return !has(seat); });
    return takeOneOf(allowed);
}

int Seats::takeAny() {
    std::vector<int> all = _front;
    all.insert(all.end(), _back.begin(), _back.end());
    return takeOneOf(all);
}

int Seats::takeOneOf(const std::vector<int>& seats) {
    const int* drawn = Random::oneOf(seats);
    if (!drawn) return 0;
    const int seat = *drawn;  // a copy, as remove() may change `seats`
    remove(seat);
    return seat;
}
