#include "Service/Room/Seats.h"
#include "Utils/Draw.h"
#include "Utils/StringUtil.h"

void Seats::remove(int seat) {
    std::erase(_front, seat);
    std::erase(_back, seat);
}

bool Seats::has(int seat) const { return std::ranges::count(_front, seat) + std::ranges::count(_back, seat) > 0; }

int Seats::take(const std::string& rule) {
    if (rule == "F") return takeOneOf(_front);
    if (rule == "B") return takeOneOf(_back);
    if (rule == "R") {
        bool prefersFront = PWUtils::MathUtil::getRandomInteger(0, 1) == 1;
        return takeOneOf(_back.empty() || (prefersFront && !_front.empty()) ? _front : _back);
    }
    auto liked = PWUtils::StringUtil::split_int(rule, ",");
    std::erase_if(liked, [this](int seat) { return !has(seat); });
    return takeOneOf(liked);
}

int Seats::takeAny() {
    std::vector<int> all = _front;
    all.insert(all.end(), _back.begin(), _back.end());
    return takeOneOf(all);
}

int Seats::takeOneOf(const std::vector<int>& seats) {
    const int* drawn = Draw::any(seats);
    int seat = drawn ? *drawn : 0;
    remove(seat);
    return seat;
}
