#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Event/EventFurnitureEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/GachaItemEntity.h"
#include "Scene/Shop/ShopScene.h"
#include "SceneManager.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/RoomService.h"
#include "Utils/MasterDataArchive.h"
#include "Utils/TimeUtil.h"
#include "Utils/ZutaUtils.h"
#include "bench/TimeOf.h"
#include "engine/engine.h"
#include <benchmark/benchmark.h>
#include <set>

using namespace engine;

// How much longer players wait after years of updates, with ten times as much content as the sample has.

namespace {

// The copies get new ids, and refer to copies of the rows to which the originals refer.
template <class Row> void addCopies(int count) {
    const std::set<std::string> ids{"id", "furniture_id", "clothes_id", "item_id", "set_visit_chara_id"};
    auto* table = SqliteDAOTmpl<Row>::getInstance();
    for (const RowMap& row : table->getAllData())
        for (int copy = 1; copy <= count; ++copy) {
            std::string columns, marks;
            Texts values;
            for (const auto& [column, value] : row) {
                const bool isId = ids.contains(column) && value != "0";
                columns += (columns.empty() ? "" : ",") + column;
                marks += marks.empty() ? "?" : ",?";
                values.push_back(isId ? std::to_string(std::stoi(value) + copy * 10'000) : value);
            }
            table->insertDataBySentence(columns, marks, values);
        }
}

// A piece of each furniture that is not for sale and of some that is. Each room has a full, unopened guest book.
void furnishRooms() {
    constexpr int inARoom = 8, visitsInABook = 100;
    std::vector<PlayerFurnitureEntity> pieces;
    std::vector<PlayerRoomEntity> rooms;
    std::vector<PlayerVisitCharaHistoryEntity> visits;
    for (const FurnitureEntity& kind : allRows<FurnitureEntity>()) {
        if (kind.type == 1 && kind.id % 3 > 0) continue;
        const int count = static_cast<int>(pieces.size()), room = count / inARoom + 1;
        pieces.push_back({.id = count + 1, .room_id = room, .furniture_id = kind.id, .isInUse = true});
        if (count % inARoom > 0) continue;
        rooms.push_back({.id = room, .bg_id = RoomService::defaultWallpaper});
        for (int i = 1; i <= visitsInABook; ++i)
            visits.push_back({.id = (room - 1) * visitsInABook + i, .room_id = room, .chara_id = 1, .clothes_id = 1});
    }
    PlayerDAO<PlayerFurnitureEntity>::getInstance()->insertMultipleRecords(pieces, true);
    PlayerDAO<PlayerRoomEntity>::getInstance()->insertMultipleRecords(rooms, true);
    PlayerDAO<PlayerVisitCharaHistoryEntity>::getInstance()->insertMultipleRecords(visits, true);
}

void start() {
    GameManager::destroy();
    if (!game()->init()) std::abort();
    common()->onGetServerTime(true, 0);
}

// `times` as much content as the sample has, and a player who owns much of it.
void import(int times) {
    createPlayerTables();
    for (int type = 0; type <= static_cast<int>(kMasterType::Collaboration); ++type) {
        const std::string url = masterArchiveUrl(kMasterType(type));
        const auto archive = readPlainFile("../content/master" + url.substr(url.rfind('/')));
        if (!archive || !parseMasterData(kMasterType(type), *archive)) std::abort();
    }
    Transaction transaction;
    addCopies<FurnitureEntity>(times - 1);
    addCopies<VisitCharaEntity>(times - 1);
    addCopies<ClothesEntity>(times - 1);
    addCopies<BgEntity>(times - 1);
    addCopies<PosterEntity>(times - 1);
    addCopies<GachaItemEntity>(times - 1);
    addCopies<EventFurnitureEntity>(times - 1);
    transaction.commit();
    start();
    player().tutorial_phase = TutorialPhase::Finished;
    player().yen = 1'000'000'000'000;
    game()->savePlayerData();
    furnishRooms();
}

// The seconds that `work` takes with `times` as much content as the sample has.
double timeInAGame(int times, void (*work)()) {
    const std::string others = writablePath();
    setAssetPath("../assets");
    setSearchPaths({});
    ZutaUtils::Resource::addDefaultSearchPath("");
    const std::string yes = R"({"sc":0})";
    setHttpTransport([yes](const HttpRequest&) { return HttpResponse{true, 200, {yes.begin(), yes.end()}, ""}; });
    setWritablePath(others + "years" + std::to_string(times));
    setDatabaseKey("abcdefghijklmnopqrst");
    if (!readPlainFile(databasePath())) import(times);
    start();
    const double seconds = timeOf(work);
    replaceScene(make<Scene>());
    step(0);
    step(0);
    GameManager::destroy();
    SceneManager::destroy();
    setWritablePath(others);
    return seconds;
}

void afterYears(benchmark::State& state, void (*work)()) {
    timeInAGame(1, work);  // not measured: reads the layouts and pictures
    double before = 0, after = 0;
    for (auto _ : state) {
        before += timeInAGame(1, work);
        const double seconds = timeInAGame(10, work);
        state.SetIterationTime(seconds);
        after += seconds;
    }
    state.counters["ofTheSamples"] = after / before;
}

void comeBackInTheMorning() { rooms()->updateVisitPlan(PWUtils::TimeUtil::getNow() + 12 * 3600); }

void openShopForRooms() {
    const SceneStackInfo shop(SceneType::Shop, TransitionPW::Type::White, ShopScene::ListType::Interior);
    replaceScene(scenes()->getScene(shop));
    step(0);
}

void openFurnitureList() {
    replaceScene(scenes()->getScene(SceneStackInfo(SceneType::FurnitureList)));
    step(0);
}

}  // namespace

static void asEach(benchmark::internal::Benchmark* work) {
    work->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(afterYears, start, start)->Apply(asEach);
BENCHMARK_CAPTURE(afterYears, morning, comeBackInTheMorning)->Apply(asEach);
BENCHMARK_CAPTURE(afterYears, shop, openShopForRooms)->Apply(asEach);
BENCHMARK_CAPTURE(afterYears, furniture, openFurnitureList)->Apply(asEach);
