#pragma once
#include "GameEvents.h"

// Each type has the squares of the types before it, and some of its own.
enum class BoardType { Main, Event, Dungeon };

// The kinds of squares, by their numbers on the boards. Each has a row in squareKinds below.
enum class GimmickGID {
    None = 0,
    Lucky = 8,
    Dice = 9,
    Quize = 10,
    Plain = 11,
    CharaMystery1 = 12,
    CharaMystery2 = 13,
    CharaMystery3 = 14,
    CharaMystery4 = 15,
    CharaMystery5 = 16,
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

// When the party stops on a square, BoardScene receives the event `effect` of the square's kind, and calls
// startEffect(). This does what the square is for: it gives the player money, for example.
struct SquareKind {
    enum class Tile { Own, Plain, Boss };

    GimmickGID gid;
    const char* sign;                         // the square's name in the source files of the boards
    BoardType from = BoardType::Main;         // on this BoardType, and on all that follow in the enum
    engine::Event<engine::Value> effect{""};  // sent when the party stops here; "": no effect
    int leader = 0;                           // works only if this character, 1 to 6, leads the party; 0: always
    bool stops = false;                       // the party stops here even if it has steps left
    bool isStoredLater = false;               // the turn is not stored on arrival, but after the square's effect
    bool isWarpTarget = true;                 // a mystery square may move the party to this square

    // ---- How the square looks ----
    // The layout file of what stands on the square. Event boards put the event's number in front: "_Dice_item" becomes
    // "e001_Dice_item.csb".
    const char* layout = "";
    float height = 0;  // how far above the square the layout is drawn
    bool isBehindParty = false;
    Tile eventTile = Tile::Own;     // the ground picture on event boards
    bool hasSimplePicture = false;  // on event boards, a plain picture replaces the layout, except at Quality::High

    bool hasEffect() const { return effect.name[0] != '\0'; }
    bool isOn(BoardType board) const { return board >= from; }
};

// tools/content_lib/boards.py parses `.gid` and `.sign` in this table, so they have to stay next to each other.
// clang-format off
inline constexpr SquareKind squareKinds[] = {
    {.gid = GimmickGID::None, .sign = ""},  // also stands for the squares that only newer versions of the app know

    {.gid = GimmickGID::Lucky, .sign = "lucky", .effect = GameEvent::startLuckyEffect,
     .layout = "MapTip_01.csb", .height = 15, .hasSimplePicture = true},
    {.gid = GimmickGID::Dice, .sign = "dice", .effect = GameEvent::startDiceEffect,
     .layout = "MapTip_03.csb", .height = 12, .hasSimplePicture = true},
    {.gid = GimmickGID::Quize, .sign = "quiz", .effect = GameEvent::startQuizeEffect, .isStoredLater = true,
     .layout = "MapTip_04.csb", .height = 20, .hasSimplePicture = true},
    {.gid = GimmickGID::Video, .sign = "video", .effect = GameEvent::startVideoEffect,
     .layout = "MapTip_05.csb", .height = 12, .hasSimplePicture = true},
    {.gid = GimmickGID::Plain, .sign = "plain"},

    {.gid = GimmickGID::Mystery, .sign = "mystery", .effect = GameEvent::startMysteryEffect, .isStoredLater = true},
    {.gid = GimmickGID::CharaMystery1, .sign = "mystery1", .effect = GameEvent::startMysteryEffect, .leader = 1, .isStoredLater = true},
    {.gid = GimmickGID::CharaMystery2, .sign = "mystery2", .effect = GameEvent::startMysteryEffect, .leader = 2, .isStoredLater = true},
    {.gid = GimmickGID::CharaMystery3, .sign = "mystery3", .effect = GameEvent::startMysteryEffect, .leader = 3, .isStoredLater = true},
    {.gid = GimmickGID::CharaMystery4, .sign = "mystery4", .effect = GameEvent::startMysteryEffect, .leader = 4, .isStoredLater = true},
    {.gid = GimmickGID::CharaMystery5, .sign = "mystery5", .effect = GameEvent::startMysteryEffect, .leader = 5, .isStoredLater = true},
    {.gid = GimmickGID::CharaMystery6, .sign = "mystery6", .effect = GameEvent::startMysteryEffect, .leader = 6, .isStoredLater = true},

    {.gid = GimmickGID::Goal, .sign = "goal", .effect = GameEvent::startGoalEffect, .isStoredLater = true,
     .layout = "MapTip_02.csb", .height = 40, .isBehindParty = true},
    // No effect: the party does not stop here, but walks on through the tunnel.
    {.gid = GimmickGID::Tunnel, .sign = "tunnel", .isWarpTarget = false, .isBehindParty = true},

    {.gid = GimmickGID::EventItem, .sign = "item", .from = BoardType::Event, .effect = GameEvent::startEventItemEffect,
     .layout = "_Dice_item", .height = 20, .eventTile = SquareKind::Tile::Plain, .hasSimplePicture = true},
    // In dungeons, this square asks whether to go back to the previous floor, and the turn is stored after the answer.
    {.gid = GimmickGID::EventStart, .sign = "start", .from = BoardType::Event, .effect = GameEvent::startEventStartPointEffect,
     .stops = true, .isStoredLater = true, .isWarpTarget = false,
     .layout = "_Dice_start", .height = 20, .eventTile = SquareKind::Tile::Plain, .hasSimplePicture = true},
    {.gid = GimmickGID::DungeonMiddleBoss, .sign = "boss", .from = BoardType::Dungeon,
     .effect = GameEvent::startDungeonMiddleBossEffect, .stops = true, .isWarpTarget = false,
     .eventTile = SquareKind::Tile::Boss, .hasSimplePicture = true},
    {.gid = GimmickGID::DungeonLargeBoss, .sign = "largeboss", .from = BoardType::Dungeon,
     .effect = GameEvent::startDungeonLargeBossEffect, .stops = true, .isWarpTarget = false,
     .eventTile = SquareKind::Tile::Boss, .hasSimplePicture = true},
};
// clang-format on

constexpr const SquareKind& squareKindOf(GimmickGID gid) {
    for (const SquareKind& kind : squareKinds)
        if (kind.gid == gid) return kind;
    return squareKinds[0];
}
