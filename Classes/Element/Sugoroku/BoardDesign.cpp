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

// "event/e001", where the pictures of an event lie.
static std::string folderOf(int eventId) { return "event/e" + padded(eventId, 3); }

static std::string numbered(const std::string& folder, int number) {
    return folder + "/" + std::to_string(number) + ".png";
}

static int ownPictureOf(GimmickGID kind) { return static_cast<int>(kind) - static_cast<int>(Lucky) + 1; }

// Adds what depends on the party and its trip.
static SugorokuGrid::Rules forTrip(SugorokuGrid::Rules rules, BoardType board) {
    for (const SquareKind& kind : squareKinds)
        if (board >= kind.from && (kind.stops || sugoroku()->canFireCharaMysteryEffect(kind.gid)))
            rules.stops.insert(kind.gid);
    rules.destination = player().dest_id;
    return rules;
}

BoardDesign BoardDesign::ofLand(int areaId) {
    constexpr int landOfSnow = 10;
    constexpr engine::Color snow{162, 198, 255}, grass{177, 228, 149};
    BoardDesign design;
    design.rules = forTrip({}, BoardType::Land);
    design.sheets = {"mapchip_01.plist", "mapchip_02.plist", "mapchip_03.plist", "mapchip_04.plist"};
    design.squarePicture = [](GimmickGID kind) {
        return numbered(hasBestQuality() ? "Dice_Squares" : "Dice_Squares_s", ownPictureOf(kind));
    };
    design.buildings = {{22, 46, "building"},     {47, 49, "facility"},     {50, 89, "label"},
                        {90, 107, "house"},       {108, 122, "plant"},      {123, 127, "shop"},
                        {128, 143, "house_snow"}, {144, 150, "plant_snow"}, {151, 155, "shop_snow"},
                        {156, 190, "symbol"}};
    design.background = areaId == landOfSnow ? snow : grass;
    return design;
}

// ---- The tile numbers of event boards, from the master data ----

static EventMapParamEntity mapParam(Param type) {
    constexpr int mostTiles = 1'000'000;
    EventMapParamEntity param = events()->getMapParamInfo(type);
    param.param_1 = std::clamp(param.param_1, 0, mostTiles);
    param.param_2 = std::clamp(param.param_2, 0, mostTiles);
    return param;
}

// An event's own squares get a plain picture, since the layout on them shows their kind. Low mode draws no layouts, so
// it uses a picture for each kind.
static int eventPictureOf(GimmickGID gid) {
    const SquareKind::Tile tile = squareKindOf(gid).eventTile;
    if (tile == SquareKind::Tile::Own || CommonService::isLowMode()) return ownPictureOf(gid);
    const EventMapParamEntity squares = mapParam(Param::FirstSquareTile);
    const int plain = squares.param_2 - squares.param_1 + 2;
    return tile == SquareKind::Tile::Boss ? plain + 1 : plain;
}

static std::string eventSquarePicture(int eventId, GimmickGID gid, BoardType type) {
    const int picture = eventPictureOf(gid);
    const bool isOwn = picture == ownPictureOf(gid);
    if (type == BoardType::Dungeon && picture == ownPictureOf(EventStart))
        return numbered(folderOf(eventId) + "/tmx/tiles/start_square", dungeon()->getCurrStartSquareId(eventId));
    const bool isSimple = isOwn && squareKindOf(gid).hasSimplePicture && !hasBestQuality();
    return numbered(folderOf(eventId) + (isSimple ? "/Dice_Squares_s" : "/Dice_Squares"), picture);
}

static BoardDesign designOf(int eventId, BoardType type) {
    constexpr int mostSheets = 99;  // sheet names have two digits
    BoardDesign design;
    design.type = type;
    design.grounds = {"ground", "ground3"};
    design.rules = forTrip({.firstRoad = mapParam(Param::NominalTile).param_1,
                            .firstSquare = mapParam(Param::FirstSquareTile).param_1,
                            .tunnelSquare = mapParam(Param::TunnelDummyTile).param_1},
                           type);
    for (int i = 1; i <= std::min(mapParam(Param::SpriteSheets).param_1, mostSheets); ++i)
        design.sheets.push_back("e" + padded(eventId, 3) + "_v2_" + padded(i, 2) + ".plist");
    design.squarePicture = [=](GimmickGID kind) { return eventSquarePicture(eventId, kind, type); };

    auto symbols = mapParam(Param::SymbolTiles);
    for (const EventMapParamEntity& group : events()->getBuildingParamInfoList()) {
        bool isSymbol = symbols.param_1 <= group.param_1 && group.param_1 <= symbols.param_2;
        design.buildings.push_back(
            {group.param_1, group.param_2, folderOf(eventId) + (isSymbol ? "/tmx/tiles/" : "/") + group.param_3});
    }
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

BoardDesign BoardDesign::ofDungeon(int eventId) {
    BoardDesign design = designOf(eventId, BoardType::Dungeon);
    // The party passes the start square unless that leads out of a bonus area or back to the previous floor.
    if (!dungeon()->canGoBackFloor(eventId) && !dungeon()->isInBonusArea(eventId)) design.rules.stops.erase(EventStart);
    design.background = dungeon()->getMapGroundColor(eventId);
    return design;
}
