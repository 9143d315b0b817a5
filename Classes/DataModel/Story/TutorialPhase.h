#pragma once

// The steps of the tutorial, in order. Their numbers are stored in the player's record and in the table "tutorial".
enum class TutorialPhase {
    NewPlayer = 0,
    Title,
    Prologue,
    Roulette,
    CharaSelect,
    OpenMap,  // takes place on the board
    Map,
    ThrowDice,  // takes place on the board
    Walk,       // takes place on the board
    GoHome,     // takes place on the board
    OpenShop,   // takes place in the room, where the player taps the shop's button
    BuyFurniture,
    PlaceFurniture,  // takes place in the room
    MeetVisitor,     // takes place in the room
    SeeOff,          // takes place in the room; from here on, the main tutorial counts as finished
    Album,
    AlbumPhoto,
    AlbumEnd,
    Finished
};

constexpr TutorialPhase nextOf(TutorialPhase phase) { return TutorialPhase(static_cast<int>(phase) + 1); }
