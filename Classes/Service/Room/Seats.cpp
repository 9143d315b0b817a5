#include "Service/Room/Seats.h"
#include "Utils/Random.h"
#include "Utils/StringUtil.h"

void Seats::remove(int seat) {
    std::erase(_front, seat);
    std::erase(_back, seat);
}

bool Seats::has(int seat) const { return std::ranges::count(_front, seat) + std::ranges::count(_back, seat) > 0; }

// Each visitor has a rule for where to sit, such as "F" for the front, or "R" for a random side. `_front` and `_back`
// have only the seats that are still free.
std::vector<int> Seats::findAllowed(const std::string& rule) const {
    if (rule == "F") return _front;
    if (rule == "B") return _back;
    if (rule == "R") {
        const bool prefersFront = PWUtils::MathUtil::getRandomInteger(0, 1) == 1;
        if (_front.empty()) return _back;
        if (_back.empty()) return _front;
        return prefersFront ? _front : _back;
    }
    std::vector<int> allowed = PWUtils::StringUtil::split_int(rule, ",");  // such as "1,2"
    std::erase_if(allowed, [this](int seat) { return !has(seat); });
    return allowed;
}

int Seats::take(const std::string& rule) { return takeOneOf(findAllowed(rule)); }

int Seats::takeAny() {
    std::vector<int> all = _front;
    all.insert(all.end(), _back.begin(), _back.end());
    return takeOneOf(all);
}

int Seats::takeOneOf(const std::vector<int>& seats) {
    const int* drawn = Random::oneOf(seats);
    if (!drawn) return 0;
    remove(*drawn);
    return *drawn;
}
