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
    ThrowDice,  // this and the next two take place on the board
    Walk,
    GoHome,
    OpenShop,  // takes place in the room
    BuyFurniture,
    PlaceFurniture,  // this and the next two take place in the room
    MeetVisitor,
    SeeOff,  // from here on the main tutorial counts as finished
    Album,
    AlbumPhoto,
    AlbumEnd,
    Finished
};

constexpr TutorialPhase nextOf(TutorialPhase phase) { return TutorialPhase(static_cast<int>(phase) + 1); }
