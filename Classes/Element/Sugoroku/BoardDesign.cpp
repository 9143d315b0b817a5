#include "Element/Sugoroku/BoardDesign.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Service/Board/Squares.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Utils/StringUtil.h"
#include <algorithm>

using enum GimmickGID;
using PWUtils::StringUtil::padded;
using Param = EventService::MapParamType;

static bool hasBestQuality() { return player().quality == Quality::High; }

// Returns the folder with an event's pictures, such as "event/e001".
static std::string folderOf(int eventId) { return "event/e" + padded(eventId, 3); }

static std::string picturePath(const std::string& folder, int number) {
    return folder + "/" + std::to_string(number) + ".png";
}

// Returns the number of the picture for this kind of square. The pictures are numbered in the order of GimmickGID.
static int pictureNumberOf(GimmickGID kind) { return static_cast<int>(kind) - static_cast<int>(Lucky) + 1; }

// Adds the rules that depend on the party: its destination, and the squares that stop it. Some squares only stop a
// party with a certain leader.
static SugorokuGrid::Rules withParty(SugorokuGrid::Rules rules, BoardType board) {
    for (const SquareKind& kind : squareKinds) {
        const bool isOnBoard = board >= kind.from;  // each type of board also has the squares of the types before it
        const bool stopsThisLeader = sugoroku()->canFireCharaMysteryEffect(kind.gid);
        const bool stopsParty = kind.stops || stopsThisLeader;
        if (isOnBoard && stopsParty) rules.stops.insert(kind.gid);
    }
    rules.destination = player().dest_id;
    return rules;
}

// Returns the design of an ordinary board. On all ordinary boards, the buildings have the same tile numbers.
BoardDesign BoardDesign::ofLand(int areaId) {
    constexpr int landOfSnow = 10;
    constexpr engine::Color snow{162, 198, 255}, grass{177, 228, 149};
    BoardDesign design;
    design.rules = withParty({}, BoardType::Land);  // {}: the usual tile numbers
    design.sheets = {"mapchip_01.plist", "mapchip_02.plist", "mapchip_03.plist", "mapchip_04.plist"};
    design.squarePicture = [](GimmickGID kind) {
        const char* folder = hasBestQuality() ? "Dice_Squares" : "Dice_Squares_s";  // "_s": simpler pictures
        return picturePath(folder, pictureNumberOf(kind));
    };
    // The first and the last tile number of each group, and the folder with its pictures.
    design.buildings = {{22, 46, "building"},     {47, 49, "facility"},     {50, 89, "label"},
                        {90, 107, "house"},       {108, 122, "plant"},      {123, 127, "shop"},
                        {128, 143, "house_snow"}, {144, 150, "plant_snow"}, {151, 155, "shop_snow"},
                        {156, 190, "symbol"}};
    design.background = areaId == landOfSnow ? snow : grass;
    return design;
}

// ---- Event boards: their tile numbers are in the master data ----

// Returns the parameters of this type, limited to tile numbers that a board can have.
static EventMapParamEntity mapParam(Param type) {
    constexpr int maxTileNumber = 1'000'000;
    EventMapParamEntity param = events()->getMapParamInfo(type);
    param.param_1 = std::clamp(param.param_1, 0, maxTileNumber);
    param.param_2 = std::clamp(param.param_2, 0, maxTileNumber);
    return param;
}

// Returns whether this kind of square has a picture of its own on an event's board. Most of the squares that exist only
// in events look alike, as an object on each of them shows its kind. In low mode, no objects are drawn, so each kind
// has a picture of its own.
static bool hasOwnPicture(GimmickGID kind) {
    return squareKindOf(kind).eventTile == SquareKind::Tile::Own || CommonService::isLowMode();
}

// Returns the number of the picture under a square on an event's board. Several kinds of squares can have the same
// picture.
static int eventPictureNumberOf(GimmickGID kind) {
    if (hasOwnPicture(kind)) return pictureNumberOf(kind);
    // The pictures for several kinds of squares come after the pictures for a single kind.
    const EventMapParamEntity squareTiles = mapParam(Param::FirstSquareTile);  // the first and the last tile number
    const int kindCount = squareTiles.param_2 - squareTiles.param_1 + 1;
    const int plain = kindCount + 1, boss = kindCount + 2;
    return squareKindOf(kind).eventTile == SquareKind::Tile::Boss ? boss : plain;
}

// Returns the file with the picture of a square on the board of an event or a dungeon.
static std::string eventSquarePicture(int eventId, GimmickGID kind, BoardType type) {
    const int number = eventPictureNumberOf(kind);
    const bool isDungeonStart = type == BoardType::Dungeon && number == pictureNumberOf(EventStart);
    if (isDungeonStart)  // this square has a picture for each floor
        return picturePath(folderOf(eventId) + "/tmx/tiles/start_square", dungeon()->getCurrStartSquareId(eventId));

    const bool isShared = number != pictureNumberOf(kind);  // whether other kinds of squares have the same picture
    const bool isSimple = !isShared && squareKindOf(kind).hasSimplePicture && !hasBestQuality();
    return picturePath(folderOf(eventId) + (isSimple ? "/Dice_Squares_s" : "/Dice_Squares"), number);
}

// Returns where the pictures of an event's buildings are: for each group of buildings, its first and last tile number
// and its folder. The groups of symbols are in another parent folder than the others.
static std::vector<BoardDesign::Buildings> buildingsOf(int eventId) {
    const EventMapParamEntity symbolTiles = mapParam(Param::SymbolTiles);
    const int firstSymbol = symbolTiles.param_1, lastSymbol = symbolTiles.param_2;
    std::vector<BoardDesign::Buildings> buildings;
    for (const EventMapParamEntity& group : events()->getBuildingParamInfoList()) {
        const int first = group.param_1, last = group.param_2;
        const std::string& folder = group.param_3;
        const bool isSymbol = firstSymbol <= first && first <= lastSymbol;
        const std::string parent = folderOf(eventId) + (isSymbol ? "/tmx/tiles/" : "/");
        buildings.push_back({first, last, parent + folder});
    }
    return buildings;
}

// Returns the names of the event's sprite sheets, which are numbered, such as "e001_v2_01.plist".
static std::vector<std::string> sheetsOf(int eventId) {
    constexpr int maxSheets = 99;  // else the numbers would need more than two digits
    const int sheetCount = std::min(mapParam(Param::SpriteSheets).param_1, maxSheets);
    std::vector<std::string> sheets;
    for (int i = 1; i <= sheetCount; ++i) sheets.push_back("e" + padded(eventId, 3) + "_v2_" + padded(i, 2) + ".plist");
    return sheets;
}

// Returns what the boards of events and dungeons have in common. mapParam() reads the event's tile numbers: one number
// in `param_1`, or the first and the last in `param_1` and `param_2`.
static BoardDesign designOf(int eventId, BoardType type) {
    BoardDesign design;
    design.type = type;
    design.grounds = {"ground", "ground3"};  // the names of the sets with tiles for the ground
    const SugorokuGrid::Rules tileNumbers{.firstRoad = mapParam(Param::NominalTile).param_1,
                                          .firstSquare = mapParam(Param::FirstSquareTile).param_1,
                                          .tunnelSquare = mapParam(Param::TunnelDummyTile).param_1};
    design.rules = withParty(tileNumbers, type);
    design.sheets = sheetsOf(eventId);
    design.squarePicture = [=](GimmickGID kind) { return eventSquarePicture(eventId, kind, type); };

    design.buildings = buildingsOf(eventId);
    design.firstBuilding = mapParam(Param::ValidTiles).param_1;
    design.lastBuilding = mapParam(Param::ValidTiles).param_2;
    design.firstAd = mapParam(Param::FirstNativeAdTile).param_1;
    return design;
}

BoardDesign BoardDesign::ofEvent(int eventId) {
    BoardDesign design = designOf(eventId, BoardType::Event);
    design.background = PWUtils::StringUtil::getColorFromString(mapParam(Param::GroundColor).param_3);
    return design;
}

// Returns the design of the floor on which the party is now.
BoardDesign BoardDesign::ofDungeon(int eventId) {
    BoardDesign design = designOf(eventId, BoardType::Dungeon);
    // The start square only stops the party where it leads out: of a bonus area, or back to the previous floor.
    const bool leadsOut = dungeon()->canGoBackFloor(eventId) || dungeon()->isInBonusArea(eventId);
    if (!leadsOut) design.rules.stops.erase(EventStart);
    design.background = dungeon()->getMapGroundColor(eventId);
    return design;
}
