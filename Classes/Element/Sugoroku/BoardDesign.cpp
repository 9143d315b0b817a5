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

static std::string folderOf(int eventId) { return "event/e" + padded(eventId, 3); }

static std::string picturePath(const std::string& folder, int number) {
    return folder + "/" + std::to_string(number) + ".png";
}

static int pictureNumberOf(GimmickGID kind) { return static_cast<int>(kind) - static_cast<int>(Lucky) + 1; }

// Whether the party stops even with steps left. On some squares, this depends on its leader.
static bool stopsParty(const SquareKind& kind) {
    const bool needsPresentLeader = sugoroku()->canFireCharaMysteryEffect(kind.gid);
    return kind.stops || needsPresentLeader;
}

static void addDestinationAndStops(BoardDesign& design) {
    design.rules.destination = player().dest_id;
    for (const SquareKind& kind : squareKinds)
        if (kind.isOn(design.type) && stopsParty(kind)) design.rules.stops.insert(kind.gid);
}

// How the usual boards look, one for each area of the country. A tile number stands for the same building on all of
// them, so the list below serves them all.
BoardDesign BoardDesign::ofMainBoard(int areaId) {
    constexpr int areaOfSnow = 10;
    constexpr engine::Color snow{162, 198, 255}, grass{177, 228, 149};
    BoardDesign design;
    addDestinationAndStops(design);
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
    design.background = areaId == areaOfSnow ? snow : grass;
    return design;
}

// ---- Event boards: their tile numbers are in the master data ----

struct TileRange {
    int first, last;
};

static TileRange tilesOf(Param part) {
    constexpr int maxTileNumber = 1'000'000;  // no board has higher numbers
    const EventMapParamEntity param = events()->getMapParamInfo(part);
    return {std::clamp(param.param_1, 0, maxTileNumber), std::clamp(param.param_2, 0, maxTileNumber)};
}

static int firstTileOf(Param part) { return tilesOf(part).first; }

// The numbered pictures of squares begin with one for each kind. Then follow one for all squares on which an object
// stands, such as an item, and one for all squares with a boss.
static int sharedPictureNumberOf(SquareKind::Tile tile) {
    const TileRange kinds = tilesOf(Param::SquareTiles);  // one tile for each kind
    const int kindCount = kinds.last - kinds.first + 1;
    return tile == SquareKind::Tile::Boss ? kindCount + 2 : kindCount + 1;
}

// The picture that lies flat on a square of an event's board, under the object that may stand there.
static std::string eventSquarePicture(int eventId, GimmickGID kind, BoardType type) {
    const std::string folder = folderOf(eventId) + "/Dice_Squares";
    const SquareKind& square = squareKindOf(kind);
    const bool areObjectsDrawn = !CommonService::isLowMode();
    // Under a boss, for example, lies a plain picture, as the boss itself shows what the square does. Several kinds of
    // squares share such a picture (`eventTile`). `Own`: this kind always has a picture of its own.
    const bool isShownByObject = areObjectsDrawn && square.eventTile != SquareKind::Tile::Own;
    if (isShownByObject) return picturePath(folder, sharedPictureNumberOf(square.eventTile));
    const bool isStartOfFloor = type == BoardType::Dungeon && kind == EventStart;
    if (isStartOfFloor)  // its picture differs between the dungeon's maps
        return picturePath(folderOf(eventId) + "/tmx/tiles/start_square", dungeon()->getCurrStartSquareId(eventId));
    // All other squares have a picture that shows what they do, and some a simpler one for a lower drawing quality.
    const bool isSimple = square.hasSimplePicture && !hasBestQuality();
    return picturePath(isSimple ? folder + "_s" : folder, pictureNumberOf(kind));
}

// Where the pictures of houses, trees and landmarks ("symbols") are. Those of the landmarks have another parent folder.
static std::vector<BoardDesign::Buildings> buildingsOf(int eventId) {
    const TileRange symbols = tilesOf(Param::SymbolTiles);
    std::vector<BoardDesign::Buildings> buildings;
    // Each row has the first and the last tile number of a group, and its folder. EventService::initMapParam() has
    // loaded only the rows of this event.
    for (const EventMapParamEntity& group : events()->getBuildingParams()) {
        const int first = group.param_1, last = group.param_2;
        const std::string& folder = group.param_3;
        const bool isSymbol = symbols.first <= first && first <= symbols.last;
        const std::string parent = folderOf(eventId) + (isSymbol ? "/tmx/tiles/" : "/");
        buildings.push_back({first, last, parent + folder});
    }
    return buildings;
}

static std::vector<std::string> sheetsOf(int eventId) {
    constexpr int maxSheets = 99;  // their numbers have two digits
    const int sheetCount = std::clamp(events()->getMapParamInfo(Param::SpriteSheets).param_1, 0, maxSheets);
    std::vector<std::string> sheets;
    for (int i = 1; i <= sheetCount; ++i) sheets.push_back("e" + padded(eventId, 3) + "_v2_" + padded(i, 2) + ".plist");
    return sheets;
}

// How the board of an event, or the floor of a dungeon, looks. ofEvent() and ofDungeon() add the background colour.
// EventService::initMapParam() must have loaded the event's tile numbers before.
static BoardDesign designOf(int eventId, BoardType type) {
    BoardDesign design;
    design.type = type;
    design.grounds = {"ground", "ground3"};  // the tile sets for the ground
    design.sheets = sheetsOf(eventId);
    design.squarePicture = [=](GimmickGID kind) { return eventSquarePicture(eventId, kind, type); };

    // A board's file consists of tile numbers: some stand for the pieces of road, others for the kinds of squares, and
    // so on. Each event has other numbers, but the pieces and kinds always follow in the same order. So the first
    // number is enough to recognise them all.
    design.rules.firstRoad = firstTileOf(Param::RoadTiles);
    design.rules.firstSquare = firstTileOf(Param::SquareTiles);
    design.rules.tunnelSquare = firstTileOf(Param::TunnelTile);
    addDestinationAndStops(design);

    // What stands beside the roads.
    const TileRange buildings = tilesOf(Param::BuildingTiles);
    design.firstBuilding = buildings.first;
    design.lastBuilding = buildings.last;
    design.firstAd = firstTileOf(Param::AdTiles);
    design.buildings = buildingsOf(eventId);
    return design;
}

BoardDesign BoardDesign::ofEvent(int eventId) {
    BoardDesign design = designOf(eventId, BoardType::Event);
    design.background = PWUtils::StringUtil::getColorFromString(events()->getMapParamInfo(Param::GroundColor).param_3);
    return design;
}

// How the floor looks on which the party is now.
BoardDesign BoardDesign::ofDungeon(int eventId) {
    BoardDesign design = designOf(eventId, BoardType::Dungeon);
    // The start square only stops a party that can leave there: for the previous floor, or out of a bonus area.
    const bool leadsOut = dungeon()->canGoBackFloor(eventId) || dungeon()->isInBonusArea(eventId);
    if (!leadsOut) design.rules.stops.erase(EventStart);
    design.background = dungeon()->getMapGroundColor(eventId);
    return design;
}
