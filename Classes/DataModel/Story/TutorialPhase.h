#pragma once

// In order. The numbers are stored in the player's record and in the table "tutorial".
enum class TutorialPhase {
    NewPlayer = 0,
    Title,
    Prologue,
    Roulette,
    CharaSelect,
    OpenMap,  // on the board
    Map,
    ThrowDice,
    Walk,
    GoHome,    // on the board
    OpenShop,  // in the room
    BuyFurniture,
    PlaceFurniture,
    MeetVisitor,
    SeeOff,  // from here on, the main tutorial is finished
    Album,
    AlbumPhoto,
    AlbumEnd,
    Finished
};

constexpr TutorialPhase nextOf(TutorialPhase phase) { return TutorialPhase(static_cast<int>(phase) + 1); }
