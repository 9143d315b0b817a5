#pragma once

// In order. The numbers are stored in the player's record and in the table "tutorial".
enum class TutorialPhase {
    NewPlayer = 0,
    Title,
    Prologue,
    Roulette,
    CharaSelect,
    OpenMap,  // the player is on the board, and has to tap the button for the map
    Map,
    ThrowDice,
    Walk,
    GoHome,
    OpenShop,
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
