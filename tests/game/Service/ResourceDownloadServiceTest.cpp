#include "Service/Server/ResourceDownloadService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "GameEvents.h"
#include "GameFixture.h"
#include "PackServer.h"
#include "tests/Run.h"

using namespace engine;

namespace {

class ResourceDownloadServiceTest : public GameFixture {
protected:
    ResourceDownloadServiceTest() {
        master["common_param"] = {{{"id", "1"}, {"master_resource_ver", "5"}}};
        startGame();
        player.tutorial_phase = TutorialPhase::SeeOff;
    }

    // The events of the next 20 seconds: percentages, "finished" and "failed".
    std::string run(const std::function<void()>& start) {
        std::string events;
        EventListener progress(GameEvent::updateDownloadProgression,
                               [&](const Value& percent) { events += std::to_string(percent.asInt()) + " "; });
        EventListener finished(GameEvent::finishedUpdate, [&] { events += "finished "; });
        EventListener failed(GameEvent::failedUpdate, [&] { events += "failed "; });
        start();
        ::run(20);
        return events;
    }
    std::string update() {
        return run([this] { packs->startUpdate(); });
    }
    // A service that has asked the server which packs are new.
    RefPtr<ResourceDownloadService> checked() {
        RefPtr<ResourceDownloadService> service = make<ResourceDownloadService>();
        step(0);
        step(0);
        return service;
    }

    PackServer server;
    RefPtr<ResourceDownloadService> packs;
    PlayerEntity& player = *GameManager::getInstance()->_playerEntity;
};

}  // namespace

TEST_F(ResourceDownloadServiceTest, EachPackCountsEquallyInTheProgress) {
    server.files = {{"csb/dice", 2}, {"csb/velvetto_UI", 1}, {"tmx", 1}};
    packs = checked();
    EXPECT_TRUE(packs->shouldUpdate());
    EXPECT_FALSE(packs->isOwningOldResource());
    EXPECT_EQ(update(), "16 33 66 100 finished ");
    EXPECT_FALSE(packs->shouldUpdate());
    EXPECT_EQ(rowById<PlayerEntity>(1)->resource_ver, "1");
    EXPECT_TRUE(fileExists(writablePath() + "resources_v3/csb/velvetto_UI/0"));
    EXPECT_TRUE(fileExists(writablePath() + "resources_v3/tmx/0"));

    // The master data requires version 5, which the server lacks.
    packs = checked();
    EXPECT_TRUE(packs->isOwningOldResource());
    EXPECT_EQ(update(), "");
    server.version = "5";
    EXPECT_EQ(run([this] { packs->reloadResources(); }), "10 12 50 100 finished ");
    EXPECT_EQ(player.resource_ver, "5");
    EXPECT_FALSE(checked()->isOwningOldResource());

    // Clearing the cache also replaces a damaged file, although the server has no newer one.
    const std::string damaged = writablePath() + "resources_v3/tmx/0";
    writeFile(damaged, "?");
    run([this] { packs->reloadResources(); });
    EXPECT_EQ(readPlainFile(damaged), Bytes{'5'});
}

// The answers, whether a pack has a newer version, come during the download. They must neither end it nor raise its
// progress above 100 %.
TEST_F(ResourceDownloadServiceTest, ADownloadMayBeginBeforeTheChecksAreAnswered) {
    server.files = {{"csb/android_share", 1}, {"csb/dice", 1}};
    packs = make<ResourceDownloadService>();
    EXPECT_EQ(run([this] { packs->reloadResources(); }), "4 12 finished ");
}

// On a slow network, the player may accept the download before the server has listed all packs.
TEST_F(ResourceDownloadServiceTest, ANewPlayersDownloadWaitsUntilAllPacksAreListed) {
    server.files = {{"csb/dice", 1}, {"tmx", 1}};
    packs = make<ResourceDownloadService>();
    EXPECT_THAT(update(), testing::EndsWith("100 finished "));
    EXPECT_TRUE(fileExists(writablePath() + "resources_v3/tmx/0"));

    // A player who has all packs need not wait for the server.
    for (auto& [name, count] : server.files) count = 1;
    packs = checked();
    update();
    EXPECT_FALSE(make<ResourceDownloadService>()->shouldUpdate());
}

TEST_F(ResourceDownloadServiceTest, ADownloadContinuesAfterFourFailuresInARowButNotAfterFive) {
    server.files = {{"csb/dice", 1}, {"tmx", 1}};
    server.failures = {{"csb/dice", 4}};
    packs = checked();
    EXPECT_EQ(update(), "50 100 finished ");

    server.version = "2";
    server.failures = {{"csb/dice", 5}};
    packs = checked();
    EXPECT_EQ(update(), "failed ");
    EXPECT_EQ(update(), "");  // after a failure, the game tries again only at its next start
    EXPECT_EQ(player.resource_ver, "1");
    packs = checked();
    EXPECT_EQ(update(), "50 100 finished ");
}

// A server is down for all players at once. Their games must not give up, but not overload it with requests either.
TEST_F(ResourceDownloadServiceTest, ADownloadSurvivesAShortOutageWithFewRequests) {
    server.files = {{"tmx", 100}};
    packs = checked();
    server.isDown = true;
    const std::string events = run([this] {
        packs->startUpdate();
        ::run(3);
        server.isDown = false;
    });
    EXPECT_LT(server.requestsWhileDown, 40);
    EXPECT_THAT(events, testing::EndsWith("100 finished "));
}

TEST_F(ResourceDownloadServiceTest, WithoutAServerTheGameStartsWithWhatItHas) {
    server.isDown = true;
    packs = checked();
    EXPECT_FALSE(packs->shouldUpdate());
    packs = make<ResourceDownloadService>();  // does not know yet whether there are newer packs
    EXPECT_EQ(update(), "finished ");
    EXPECT_EQ(run([this] { packs->reloadResources(); }), "failed ");
}

// The game has version 1 of the packs, but its master data requires version 5.
TEST_F(ResourceDownloadServiceTest, TheOldPacksStayWhileTheServerDoesNotAnswer) {
    server.files = {{"csb/dice", 1}, {"tmx", 1}};
    packs = checked();
    update();
    const std::string dice = writablePath() + "resources_v3/csb/dice/0";
    auto renew = [this] { packs->renewResources(); };
    server.isDown = true;
    packs = checked();
    EXPECT_TRUE(packs->isOwningOldResource());
    EXPECT_EQ(run(renew), "failed ");
    EXPECT_TRUE(fileExists(dice));

    server.isDown = false;
    server.version = "5";
    packs = make<ResourceDownloadService>();
    EXPECT_THAT(run(renew), testing::EndsWith("100 finished "));
    EXPECT_EQ(player.resource_ver, "5");
}

// The master data requires newer packs, but a cache in the network still answers with yesterday's manifests.
TEST_F(ResourceDownloadServiceTest, TheOldPacksStayWhileTheServerListsNoNewerOnes) {
    server.files = {{"csb/dice", 1}, {"tmx", 1}};
    packs = checked();
    update();
    server.fileRequests = 0;
    auto renew = [this] { packs->renewResources(); };
    packs = checked();
    EXPECT_TRUE(packs->isOwningOldResource());
    EXPECT_EQ(run(renew), "finished ");
    EXPECT_EQ(server.fileRequests, 0);

    server.version = "5";
    EXPECT_THAT(run(renew), testing::EndsWith("100 finished "));
    EXPECT_EQ(player.resource_ver, "5");
    player.resource_ver = "1";  // the game was killed before it stored the new version
    packs = checked();
    EXPECT_EQ(run(renew), "finished ");
    EXPECT_EQ(player.resource_ver, "5");
}

// In a train, for example, the connection is lost again and again.
TEST_F(ResourceDownloadServiceTest, ADownloadSurvivesAnyNumberOfFailuresWhileFilesArrive) {
    constexpr int files = 8;
    server.files = {{"tmx", files}};
    int failures = server.failures["tmx"] = files - 1;
    EventListener progress(GameEvent::updateDownloadProgression,
                           [&](const Value&) { server.failures["tmx"] = failures = std::max(failures - 1, 0); });
    packs = checked();
    EXPECT_THAT(update(), testing::EndsWith("100 finished "));
}

TEST_F(ResourceDownloadServiceTest, OnlyTheFirstDownloadOfANewPlayerHasAFilm) {
    packs = checked();
    EXPECT_TRUE(packs->isFirstDownload());
    EXPECT_FALSE(packs->shouldStartVideo());
    player.tutorial_phase = TutorialPhase::Title;
    EXPECT_TRUE(packs->shouldStartVideo());
}
