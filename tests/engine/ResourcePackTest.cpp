#include "engine/engine.h"
#include "server/Cipher.h"
#include "tests/PowerCut.h"
#include "tests/engine/Bytes.h"
#include <gmock/gmock.h>
#include <map>

using namespace engine;
using server::sha256;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

using State = ResourcePack::State;
using PackEvent = ResourcePack::Event;

std::string zip(const std::vector<ZipEntry>& entries) {
    Bytes packed = writeZip(entries);
    return {packed.begin(), packed.end()};
}

std::string manifest(const std::string& version, const std::string& files) {
    return R"({"version":")" + version + R"(","package":"https://host/)" + version +
           R"(/","manifest":"https://host/ui.manifest","files":{)" + files + "}}";
}

// The pack "ui" came with the app as version 0. A server has newer versions.
class ResourcePackTest : public testing::Test {
protected:
    ResourcePackTest() {
        setHttpTransport([this](const HttpRequest& request) {
            requested.push_back(request.url.substr(request.url.rfind('/') + 1));
            auto found = serverFiles.find(request.url);
            if (found == serverFiles.end()) return HttpResponse{false, 404, {}, ""};
            return HttpResponse{true, 200, bytes(found->second), ""};
        });
        removeFolder(folder);
        writeFile(shipped, manifest("0", ""));
    }
    ~ResourcePackTest() override { setHttpTransport(nullptr); }

    void publish(const std::string& version, const std::map<std::string, std::string>& files) {
        std::string list;
        for (auto& [name, content] : files) {
            serverFiles["https://host/" + version + "/" + name] = content;
            list += (list.empty() ? "\"" : ",\"") + name + R"(":{"size":)" + std::to_string(content.size()) +
                    R"(,"sha256":")" + sha256(content) + R"(","zip":)" + (name.ends_with(".zip") ? "true}" : "false}");
        }
        serverFiles["https://host/ui.manifest"] = manifest(version, list);
    }

    RefPtr<ResourcePack> openPack() {
        RefPtr<ResourcePack> pack = make<ResourcePack>(shipped, folder);
        pack->onEvent = [this, pack = pack.get()](PackEvent event, float percent) {
            events.push_back(event);
            states.push_back(pack->state());
            percents.push_back(percent);
        };
        return pack;
    }

    PackEvent update(ResourcePack* pack) {
        events.clear();
        states.clear();
        percents.clear();
        requested.clear();
        pack->downloadUpdate();
        EXPECT_TRUE(events.empty());
        for (int i = 0; i < 100 && pack->state() == State::Updating; ++i) step(0);
        return events.empty() ? PackEvent::FileUpdated : events.back();
    }

    std::string content(const std::string& name) { return readText(folder + name).value_or("nothing"); }

    const std::string shipped = writablePath() + "ui.manifest", folder = writablePath() + "packs/ui/";
    std::map<std::string, std::string> serverFiles;
    std::vector<std::string> requested;
    std::vector<PackEvent> events;
    std::vector<State> states;
    std::vector<float> percents;
};

}  // namespace

TEST_F(ResourcePackTest, AnUpdateFetchesOnlyFilesThatHaveChanged) {
    publish("1",
            {{"a.png", "a"}, {"dir/b 花.png", "b"}, {"old.png", "old"}, {"dir/c.zip", zip({{"c/1", {}}, {"c2", {}}})}});
    serverFiles["https://host/1/dir/b%20%E8%8A%B1.png"] = "b";
    RefPtr<ResourcePack> pack = openPack();
    EXPECT_EQ(pack->version(), "0");
    EXPECT_EQ(update(pack), PackEvent::Finished);
    EXPECT_THAT(events, ElementsAre(PackEvent::FileUpdated, PackEvent::FileUpdated, PackEvent::FileUpdated,
                                    PackEvent::FileUpdated, PackEvent::Finished));
    EXPECT_THAT(percents, ElementsAre(25, 50, 75, 100, 100));
    EXPECT_EQ(states.back(), State::UpToDate);
    EXPECT_EQ(content("a.png") + content("dir/b 花.png") + content("c/1") + content("c2"), "ab");
    EXPECT_FALSE(fileExists(folder + "dir/c.zip"));

    publish("2", {{"a.png", "a"}, {"dir/b 花.png", "b"}, {"dir/c.zip", zip({{"c2", bytes("new")}})}, {"d.png", "d"}});
    pack = openPack();
    EXPECT_EQ(pack->version(), "1");
    EXPECT_EQ(pack->packageUrl(), "https://host/1/");
    EXPECT_EQ(update(pack), PackEvent::Finished);
    EXPECT_THAT(requested, UnorderedElementsAre("ui.manifest", "c.zip", "d.png"));
    EXPECT_THAT(filesIn(folder), UnorderedElementsAre("a.png", "c2", "d.png"));
    EXPECT_EQ(content("c2"), "new");
    EXPECT_EQ(content("c/1"), "nothing");
    EXPECT_EQ(pack->version(), "2");
    EXPECT_EQ(update(pack), PackEvent::AlreadyUpToDate);
}

TEST_F(ResourcePackTest, ACheckChangesOnlyTheStateAndIsNotRepeatedByTheUpdate) {
    std::string server = "https://host/ui.manifest";
    RefPtr<ResourcePack> pack = openPack();
    auto check = [&] {
        pack->checkForUpdate();
        step(0);
        return pack->state();
    };
    EXPECT_EQ(check(), State::Unchecked);
    serverFiles[server] = "{}";
    EXPECT_EQ(check(), State::Unchecked);
    serverFiles[server] = manifest("0", "");
    EXPECT_EQ(check(), State::UpToDate);
    serverFiles[server] = manifest("1", "");
    EXPECT_EQ(check(), State::NeedsUpdate);
    EXPECT_TRUE(events.empty());
    EXPECT_EQ(update(pack), PackEvent::Finished);
    EXPECT_TRUE(requested.empty());
}

TEST_F(ResourcePackTest, AnUpdatedAppBringsTheServersNewAddress) {
    const std::string old = "https://host/ui.manifest", moved = "https://new/ui.manifest";
    publish("1", {{"a", "a"}});
    EXPECT_EQ(update(openPack()), PackEvent::Finished);
    publish("2", {{"a", "b"}});
    serverFiles[moved] = std::exchange(serverFiles[old], "<html>This address is for sale.</html>");
    writeFile(shipped, R"({"version":"0","package":"","manifest":")" + moved + R"(","files":{}})");
    EXPECT_EQ(update(openPack()), PackEvent::Finished);
    EXPECT_EQ(content("a"), "b");
}

TEST_F(ResourcePackTest, AFailedUpdateReportsItsCause) {
    RefPtr<ResourcePack> pack = openPack();
    EXPECT_EQ(update(pack), PackEvent::ManifestDownloadFailed);
    EXPECT_EQ(states.back(), State::Failed);
    serverFiles["https://host/ui.manifest"] = "<html>";
    EXPECT_EQ(update(pack), PackEvent::ManifestUnreadable);
    EXPECT_EQ(states.back(), State::Failed);
    publish("1", {{"a.zip", "no archive"}, {"b", "b"}});
    EXPECT_EQ(update(pack), PackEvent::UnpackingFailed);
    EXPECT_EQ(states.back(), State::Failed);
    EXPECT_EQ(content("b"), "nothing");

    removeFile(shipped);
    expectError("ui.manifest has no readable manifest");
    EXPECT_EQ(update(openPack()), PackEvent::NoLocalManifest);
}

TEST_F(ResourcePackTest, ARetryRequestsOnlyTheFilesThatFailed) {
    publish("1", {{"a", "a"}, {"b", "b"}, {"c", "c"}, {"d", "d"}});
    serverFiles["https://host/1/a"] = "x";
    serverFiles["https://host/1/b"] = "bb";
    serverFiles.erase("https://host/1/c");
    RefPtr<ResourcePack> pack = openPack();
    EXPECT_EQ(update(pack), PackEvent::Failed);
    EXPECT_THAT(events, ElementsAre(PackEvent::FileUpdated, PackEvent::Failed));
    EXPECT_EQ(filesIn(folder), std::vector<std::string>{});
    serverFiles["https://host/1/a"] = "a";
    EXPECT_EQ(update(pack), PackEvent::Failed);
    EXPECT_THAT(requested, UnorderedElementsAre("a", "b", "c"));

    serverFiles["https://host/1/b"] = "b";
    serverFiles["https://host/1/c"] = "c";
    pack = openPack();
    EXPECT_EQ(update(pack), PackEvent::Finished);
    EXPECT_THAT(requested, UnorderedElementsAre("ui.manifest", "b", "c"));
    EXPECT_THAT(filesIn(folder), UnorderedElementsAre("a", "b", "c", "d"));
}

// The game restarts before each try. `begun`: the part of the file that earlier tries have downloaded.
TEST_F(ResourcePackTest, ADownloadIsContinuedWhereItBrokeOff) {
    const std::string unwanted = folder + ".pack/loaded/" + std::string(64, 'a') + ".begun";
    makeFolder(folder + ".pack/loaded");
    writeFile(unwanted, "of a version that nobody needs any more");
    publish("1", {{"film", "0123456789"}});
    struct {
        const char *situation, *begun;
        int status;
        const char* received;
        bool succeeds;
    } tries[] = {{"breaks off", "", 200, "0123", false},
                 {"no connection", "0123", 0, "", false},
                 {"an error page", "0123", 503, "sorry", false},
                 {"breaks off again", "0123", 206, "456", false},
                 {"a server that sends only whole files", "0123456", 200, "01", false},
                 {"the server has no more of it", "01", 416, "", false},
                 {"breaks off", "", 200, "01", false},
                 {"the rest is of another version", "01", 206, "!!!!!!!!", true},
                 {"a page instead of the file", "", 200, "<html>", true},
                 {"the game is killed when all has come", "", 200, "0123456789", false},
                 {"the server has no more of it", "0123456789", 416, "", false}};
    for (auto& [situation, begun, status, received, succeeds] : tries) {
        setHttpTransport([&](const HttpRequest& request) {
            if (request.url.ends_with(".manifest")) return HttpResponse{true, 200, bytes(serverFiles[request.url]), ""};
            EXPECT_EQ(readText(request.file).value_or(""), begun) << situation;
            return HttpResponse{succeeds, status, bytes(received), ""};
        });
        update(openPack());
        EXPECT_FALSE(fileExists(unwanted));
    }
    EXPECT_EQ(content("film"), "0123456789");
}

TEST_F(ResourcePackTest, AnInterruptedReplacementIsFinishedAtTheNextStart) {
    publish("1", {{"a", "a1"}, {"b", "b1"}, {"old", "old"}});
    RefPtr<ResourcePack> pack = openPack();
    update(pack);
    publish("2", {{"a", "a2"}, {"b", "b2"}});
    pack->checkForUpdate();
    step(0);
    pack->downloadUpdate();
    const auto isDownloaded = [this] { return events.back() == PackEvent::FileUpdated && percents.back() == 100; };
    for (int i = 0; i < 100 && !isDownloaded(); ++i) step(0);
    pack = nullptr;
    EXPECT_EQ(content("a") + content("b"), "a1b1");

    // As if the game was killed during the update: one of the two new files is in its place.
    for (auto& file : filesIn(folder + ".pack/loaded"))
        if (content(".pack/loaded/" + file) == "a2") moveFile(folder + ".pack/loaded/" + file, folder + "a");
    EXPECT_EQ(content("a"), "a2");
    writeFile(folder + ".pack/next", serverFiles["https://host/ui.manifest"]);
    pack = openPack();
    EXPECT_EQ(pack->version(), "2");
    EXPECT_EQ(content("a") + content("b") + content("old"), "a2b2nothing");
}

TEST_F(ResourcePackTest, APowerCutLeavesAllFilesOfOneVersion) {
    publish("1", {{"a", "a1"}, {"b.zip", zip({{"b", bytes("b1")}, {"c/d", bytes("d1")}})}});
    update(openPack());
    publish("2", {{"a", "a2"}, {"b.zip", zip({{"b", bytes("b2")}, {"c/d", bytes("d2")}})}});
    const auto cuts = powerCutsDuring(folder, [this] { update(openPack()); });
    std::string before = "1";
    for (const Files& left : cuts) {
        restoreAfterPowerCut(folder, left);
        const std::string version = openPack()->version();
        EXPECT_GE(version, before);
        EXPECT_EQ(content("a") + content("b") + content("c/d"), "a" + version + "b" + version + "d" + version);
        update(openPack());
        EXPECT_EQ(content("a") + content("b") + content("c/d"), "a2b2d2");
        before = version;
    }
    EXPECT_EQ(before, "2");
}

// Syncing a file takes a cheap phone 10 to 50 ms: minutes, for the thousands of pictures in a new version.
TEST_F(ResourcePackTest, TheFilesOfAZipAreSyncedToTheDiskTogether) {
    makeFolder(folder);
    const auto countSyncs = [this](const std::string& version, int files) {
        std::vector<ZipEntry> entries;
        for (int i = 0; i < files; ++i) entries.push_back({version + "/" + std::to_string(i), bytes("x")});
        publish(version, {{"pictures.zip", zip(entries)}});
        return powerCutsDuring(folder, [this] { EXPECT_EQ(update(openPack()), PackEvent::Finished); }).size();
    };
    EXPECT_EQ(countSyncs("1", 50), countSyncs("2", 1));
}

TEST_F(ResourcePackTest, AFileMayBecomeAFolderAndAFileAgain) {
    RefPtr<ResourcePack> pack = openPack();
    for (const char* name : {"a", "a/b", "a"}) {
        publish(pack->version() + "+", {{name, "x"}, {"other", "x"}});
        pack->checkForUpdate();
        step(0);
        EXPECT_EQ(update(pack), PackEvent::Finished) << name;
        EXPECT_EQ(content(name), "x");
    }
}

TEST_F(ResourcePackTest, AManifestOrZipWithPathsOutsideTheFolderIsRefused) {
    RefPtr<ResourcePack> pack = openPack();
    for (const char* name : {"../x", "/x", "a/../../x", ".pack/manifest", ".pack", ""}) {
        publish("1", {{name, "x"}});
        EXPECT_EQ(update(pack), PackEvent::ManifestUnreadable) << name;
    }
    for (const char* name : {"../../x", "/x", ".pack/manifest"}) {
        publish("1", {{"a.zip", zip({{"a", bytes("x")}, {name, bytes("x")}})}});
        EXPECT_EQ(update(openPack()), PackEvent::UnpackingFailed) << name;
        EXPECT_TRUE(foldersIn(folder + ".pack/loaded").empty()) << "what was unpacked fills the disk";
    }
    const std::string hash(64, 'a');
    const std::string badFiles[] = {R"("a":5)", R"("a":{"size":1})", R"("a":{"size":"1","sha256":")" + hash + R"("})",
                                    R"("a":{"size":1,"sha256":"../../x"})"};
    for (auto& file : badFiles) {
        serverFiles["https://host/ui.manifest"] = manifest("1", file);
        EXPECT_EQ(update(openPack()), PackEvent::ManifestUnreadable) << file;
    }
}

TEST_F(ResourcePackTest, APackSendsNoEventsAfterItWasReleased) {
    publish("1", {{"a", "a"}, {"b", "b"}});
    RefPtr<ResourcePack> pack = openPack();
    pack->downloadUpdate();
    step(0);
    pack = nullptr;
    for (int i = 0; i < 5; ++i) step(0);
    EXPECT_TRUE(events.empty());

    pack = openPack();
    int heard = 0;
    pack->onEvent = [&](PackEvent, float) {
        pack = nullptr;
        ++heard;
    };
    pack->downloadUpdate();
    for (int i = 0; i < 10; ++i) step(0);
    EXPECT_EQ(heard, 1);
}
