#include "Csb/CharaSelectScene/PartyOrder.h"
#include <algorithm>

PartyOrder::PartyOrder(std::vector<Member> members) : _members(std::move(members)) {
    std::ranges::stable_partition(_members, &Member::isActive);
}

int PartyOrder::indexOf(CharaType chara) const {
    return static_cast<int>(std::ranges::find(_members, chara, &Member::chara) - _members.begin());
}

int PartyOrder::activeCount() const { return static_cast<int>(std::ranges::count_if(_members, &Member::isActive)); }

int PartyOrder::move(int from, int to) {
    if (!isActive(from)) return from;
    to = std::clamp(to, 0, activeCount() - 1);
    shift(from, to);
    return to;
}

void PartyOrder::sendToRest(int index) {
    const bool isLastActive = activeCount() == 1;
    if (!isActive(index) || isLastActive) return;
    _members[index].isActive = false;
    shift(index, size() - 1);
}

int PartyOrder::endRest(int index) {
    if (isActive(index)) return index;
    const int newIndex = activeCount();
    _members[index].isActive = true;
    shift(index, newIndex);
    return newIndex;
}

void PartyOrder::shift(int from, int to) {
    auto at = [this](int index) { return _members.begin() + index; };
    if (from < to)
        std::rotate(at(from), at(from + 1), at(to + 1));
    else
        std::rotate(at(to), at(from), at(from + 1));
}
