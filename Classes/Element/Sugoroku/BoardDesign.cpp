#include "Element/Sugoroku/BoardDesign.h"
#include "GameManager.h"
#include "Service/CommonService.h"
#include "Service/DungeonService.h"
#include "Service/EventService.h"
#include "Utils/StringUtil.h"

using enum GimmickGID;
using PWUtils::StringUtil::padded;
using Param = EventService::MapParamType;

static GameManager* game() { return GameManager::getInstance(); }
static bool hasBestQuality() { return game()->_playerEntity.quality == 0; }

// "event/e001", where the pictures of an event lie.
static std::string folderOf(int eventId) { return "event/e" + padded(eventId, 3); }

static std::string numbered(const std::string& folder, int number) {
    return folder + "/" + std::to_string(number) + ".png";
}

BoardDesign BoardDesign::ofLand(int areaId) {
    constexpr int landOfSnow = 10;
    constexpr engine::Color snow{162, 198, 255}, grass{177, 228, 149};
    BoardDesign design;
    design.sheets = {"mapchip_01.plist", "mapchip_02.plist", "mapchip_03.plist", "mapchip_04.plist"};
    for (int kind = int(Lucky); kind <= int(Video); ++kind)
        if (GimmickGID(kind) != Tunnel)
            design.squares[GimmickGID(kind)] = numbered(hasBestQuality() ? "Dice_Squares" : "Dice_Squares_s", kind - 7);
    design.buildings = {{22, 46, "building"},     {47, 49, "facility"},     {50, 89, "label"},
                        {90, 107, "house"},       {108, 122, "plant"},      {123, 127, "shop"},
                        {128, 143, "house_snow"}, {144, 150, "plant_snow"}, {151, 155, "shop_snow"},
                        {156, 190, "symbol"}};
    design.background = areaId == landOfSnow ? snow : grass;
    return design;
}

// An event tells in its master data how its board is numbered.
BoardDesign BoardDesign::ofEvent(int eventId) {
    const EventService* events = game()->getEventSvc();
    const std::string folder = folderOf(eventId);
    BoardDesign design;
    design.grounds = {"ground", "ground3"};
    auto squares = events->getMapParamInfo(Param::FirstSquareTile);
    design.rules = {events->getMapParamInfo(Param::NominalTile).param_1,
                    squares.param_1,
                    events->getMapParamInfo(Param::TunnelDummyTile).param_1,
                    {EventStart}};
    for (int i = 1; i <= events->getMapParamInfo(Param::SpriteSheets).param_1; ++i)
        design.sheets.push_back("e" + padded(eventId, 3) + "_v2_" + padded(i, 2) + ".plist");

    // What stands on a square tells what it is; slow devices show nothing there, but a picture that tells it too.
    const int plain = squares.param_2 - squares.param_1 + 2;
    for (int kind = int(Lucky); kind <= int(DungeonLargeBoss); ++kind) {
        if (GimmickGID(kind) == Tunnel) continue;
        int picture = kind - 7;
        if (!CommonService::isLowMode() && kind >= int(EventItem))
            picture = kind >= int(DungeonMiddleBoss) ? plain + 1 : plain;
        bool isAlwaysBest = kind >= int(Plain) && kind <= int(Tunnel);
        design.squares[GimmickGID(kind)] =
            numbered(folder + (hasBestQuality() || isAlwaysBest ? "/Dice_Squares" : "/Dice_Squares_s"), picture);
    }
    auto symbols = events->getMapParamInfo(Param::SymbolTiles);
    for (const EventMapParamEntity& group : events->getBuildingParamInfoList()) {
        bool isSymbol = symbols.param_1 <= group.param_1 && group.param_1 <= symbols.param_2;
        design.buildings.push_back(
            {group.param_1, group.param_2, folder + (isSymbol ? "/tmx/tiles/" : "/") + group.param_3});
    }
    design.background = PWUtils::StringUtil::getColorFromString(events->getMapParamInfo(Param::GroundColor).param_3);
    return design;
}

BoardDesign BoardDesign::ofDungeon(int eventId) {
    const DungeonService* dungeon = game()->getDungeonSvc();
    BoardDesign design = ofEvent(eventId);
    design.rules.stops = {DungeonMiddleBoss, DungeonLargeBoss};
    // The start leads out: of a bonus area, or to the floor above.
    if (dungeon->canGoBackFloor(eventId) || dungeon->isInBonusArea(eventId)) design.rules.stops.insert(EventStart);
    design.squares[EventStart] =
        numbered(folderOf(eventId) + "/tmx/tiles/start_square", dungeon->getCurrStartSquareId(eventId));
    design.background = dungeon->getMapGroundColor(eventId);
    return design;
}
