#pragma once

// The kinds of board. Each has all the kinds of squares of the one before it, and some more.
enum class BoardType { Land, Event, Dungeon };

// What a square of the board does.
enum class GimmickGID {
    None = 0,
    Lucky = 8,
    Dice = 9,
    Quize = 10,
    Plain = 11,
    CharaMystery1 = 12,  // fires for the character who leads the party
    CharaMystery6 = 17,
    Goal = 18,
    Mystery = 19,
    Tunnel = 20,
    Video = 21,
    EventItem = 22,
    EventStart = 23,
    DungeonMiddleBoss = 24,
    DungeonLargeBoss = 25,
};

inline bool isCharaMystery(GimmickGID gid) {
    return gid >= GimmickGID::CharaMystery1 && gid <= GimmickGID::CharaMystery6;
}

// The character, 1 to 6, of a character's mystery square.
inline int charaIdOf(GimmickGID gid) { return static_cast<int>(gid) - static_cast<int>(GimmickGID::CharaMystery1) + 1; }

// Whether what the square brings is still to come when the party stops: after a story, a question or a town's greeting.
inline bool givesLater(GimmickGID gid) {
    return gid == GimmickGID::Quize || gid == GimmickGID::Goal || gid == GimmickGID::Mystery || isCharaMystery(gid);
}
