#include "SampleServer.h"
#include <gmock/gmock.h>
#include <picojson.h>

using namespace engine;
using server::Cipher;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::IsSupersetOf;

namespace {

constexpr char key[] = "000102030405060708090a0b0c0d0e0f101112131415161718191a1b1c1d1e1f",
               vector[] = "000102030405060708090a0b0c0d0e0f";

// Sends requests as the games on several devices would.
class ServerTest : public testing::Test {
protected:
    static std::string makeAssets() {
        std::string assets = writablePath() + "assets/";
        makeFolder(assets);
        writeFile(assets + "settings.txt", "api_aes_key = " + std::string(key) + "\napi_aes_iv = " + vector + "\n");
        return assets;
    }

    HttpResponse sendRequest(const std::string& path, const std::string& form = "") {
        auto* request = make<HttpRequest>("https://host:1" + path,
                                          form.empty() ? HttpRequest::Method::Get : HttpRequest::Method::Post);
        request->body.assign(form.begin(), form.end());
        HttpResponse answer;
        request->onAnswer = [&](HttpRequest&, const HttpResponse& response) { answer = response; };
        send(request);
        step(0);
        return answer;
    }
    picojson::object json(const std::string& path, const std::string& form = "") {
        picojson::value value;
        picojson::parse(value, sendRequest(path, form).text());
        return value.is<picojson::object>() ? value.get<picojson::object>() : picojson::object();
    }

    struct Player {
        std::string id, token, sid;
    };
    Player newPlayer() {
        auto reply = json("/api/gtu?gad=1&sgi=1&vsn=1.0.0&ua=x");
        return {reply["td"].to_str(), *cipher.decrypt(reply["tn"].to_str()), reply["sid"].to_str()};
    }
    // Each change of the player's coins makes the old token invalid.
    void fetchToken(Player& player) {
        player.token = *cipher.decrypt(json("/api/gtu?gad=1&sgi=4&td=" + player.id)["tn"].to_str());
    }
    std::string credentials(const Player& player) { return "gad=1&td=" + player.id + "&tn=" + player.token; }
    std::string encrypted(const Player& player, long number) {
        return toPercent(cipher.encryptNumber(number, player.token));
    }
    // "paid/free", or "refused".
    std::string coinCounts(picojson::object reply) {
        if (reply["sc"].to_str() != "0") return "refused";
        const std::string token = *cipher.decrypt(reply["tn"].to_str());
        return std::to_string(*cipher.decryptNumber(reply["cn"].to_str(), token)) + "/" +
               std::to_string(*cipher.decryptNumber(reply["fcn"].to_str(), token));
    }
    std::string coinCounts(const Player& player) { return coinCounts(json("/api/gtu?gad=1&sgi=4&td=" + player.id)); }

    const std::string assets = makeAssets();
    const Cipher cipher{key, vector};
    SampleServer sample{assets};
};

}  // namespace

TEST_F(ServerTest, TheServerSendsItsTimeOrThatThereIsMaintenance) {
    holdDeviceTime(1'600'000'000);
    EXPECT_EQ(sendRequest("/api/nst").text(), R"({"mn":0,"st":"w620t/2P2na8OSzdGl7ClQ=="})");
    sample.writeControlFile("clock = -60");
    EXPECT_EQ(cipher.decrypt(json("/api/nst")["st"].to_str()), "1599999940");
    sample.writeControlFile("maintenance = 1");
    EXPECT_EQ(sendRequest("/api/nst").text(), R"({"mn":1})");
}

TEST_F(ServerTest, TheServersClockCanBeMovedToALaterDayOfTheWeek) {
    constexpr long sunday = 1'600'000'000, day = 86400;
    auto daysAfterSunday = [&] { return (std::stol(*cipher.decrypt(json("/api/nst")["st"].to_str())) - sunday) / day; };
    holdDeviceTime(sunday);
    sample.writeControlFile("day = wed");
    EXPECT_EQ(daysAfterSunday(), 3);
    shiftDeviceTime(day);
    EXPECT_EQ(daysAfterSunday(), 4) << "the clock stays ahead of the device's";
    server::Control(sample.state).moveClockToDay("tue");
    EXPECT_EQ(daysAfterSunday(), 9);
}

TEST_F(ServerTest, APlayerCanSpendOnlyOwnCoins) {
    Player player = newPlayer();
    const Player other = newPlayer();
    const std::string earned =
        coinCounts(json("/api/fc", credentials(player) + "&plId=2&type=3,5&ac=" + encrypted(player, 70)));
    fetchToken(player);
    const long free = std::stol(earned.substr(2));
    EXPECT_EQ(coinCounts(other), "0/" + std::to_string(free - 70));

    const auto spend = [&](const Player& spender, const std::string& sentCredentials, long paid, long free) {
        return coinCounts(json("/api/sp", sentCredentials + "&psp=" + encrypted(spender, paid) +
                                              "&fsp=" + encrypted(spender, free) +
                                              R"(&otd=7&am=1&odl={"data":[{"am":"1","itd":"100"}]})"));
    };
    EXPECT_EQ(spend(player, credentials(player), 0, 50), "0/" + std::to_string(free - 50));
    fetchToken(player);
    for (auto [wrongPaid, wrongFree] : {std::pair(1L, 0L), std::pair(0L, free), std::pair(0L, -5L)})
        EXPECT_EQ(spend(player, credentials(player), wrongPaid, wrongFree), "refused");
    EXPECT_EQ(spend(player, "td=" + player.id + "&tn=" + other.token, 0, 1), "refused");
    EXPECT_EQ(spend(player, "td=" + player.id, 0, 1), "refused");
    EXPECT_EQ(spend(player, "td=../players/" + player.id + "&tn=" + player.token, 0, 1), "refused");

    const auto soldItem = [&](long value) {
        return R"({"am":"1","cv":")" + encrypted(player, value) + R"(","itd":"100"})";
    };
    const std::string soldItems = "&odl={\"data\":[" + soldItem(30) + "," + soldItem(20) + "]}";
    EXPECT_EQ(coinCounts(json("/api/scv", credentials(player) + soldItems)), "0/" + std::to_string(free));
    fetchToken(player);
    EXPECT_EQ(coinCounts(json("/api/scv", credentials(player) + "&odl={\"data\":5}")), "refused");
    EXPECT_EQ(coinCounts(player), "0/" + std::to_string(free));

    // For the support team, the player's file lists each payment.
    const std::string file = readText(sample.state + "players/" + player.id + ".txt").value();
    EXPECT_THAT(file, HasSubstr(R"( 0 50 7 1 {"data":[{"am":"1","itd":"100"}]})"));
    EXPECT_EQ(file.find("payment = "), file.rfind("payment = "));

    // The store may refund paid coins that are already spent: their number is below zero, but free coins can still be
    // spent.
    writeFile(sample.state + "players/" + player.id + ".txt", file + "paid coins = -5\n");
    EXPECT_EQ(spend(player, credentials(player), 0, 1), "-5/" + std::to_string(free - 1));
}

TEST_F(ServerTest, ARequestThatArrivesTwiceChangesTheCoinsOnce) {
    Player player = newPlayer();
    const auto earn = [&](long amount) {
        return sendRequest("/api/fc", credentials(player) + "&ac=" + encrypted(player, amount));
    };
    EXPECT_EQ(earn(10).status, 200);
    EXPECT_EQ(earn(10).status, 500) << "with a refusal, the game would forget the first request";
    EXPECT_EQ(coinCounts(player), "0/510");

    fetchToken(player);
    EXPECT_EQ(earn(10).status, 200) << "with a new token, it is a new request";
    EXPECT_EQ(coinCounts(player), "0/520");

    fetchToken(player);
    sample.writeControlFile("/api/fc = twice 1");
    EXPECT_EQ(earn(10).status, 500);
    EXPECT_EQ(coinCounts(player), "0/530");

    fetchToken(player);
    sample.writeControlFile("/api/fc = late 1");
    EXPECT_EQ(earn(10).status, 0);
    EXPECT_EQ(earn(10).status, 200) << "the player tries again";
    shiftDeviceTime(40);
    EXPECT_EQ(coinCounts(player), "0/540") << "the late request must neither count nor stop the server";
}

// Restored from a backup, the server does not know later players, but their phones still send requests with their ids.
TEST_F(ServerTest, AfterABackupIsRestoredNoIdIsGivenToASecondPlayer) {
    newPlayer();
    const server::Players players(sample.state, "");
    const std::string codes = sample.state + "codes.txt", backup = *readText(codes), lost = players.create().id;
    writeFile(codes, backup);
    EXPECT_NE(players.create().id, lost);
}

TEST_F(ServerTest, APlayerWhoseFileIsLostIsRegisteredAgainUnderTheSameId) {
    const Player player = newPlayer();
    const std::string file = sample.state + "players/" + player.id + ".txt", path = "/api/gtu?gad=1&sgi=2&td=";
    removeFile(file);
    EXPECT_EQ(json(path + player.id)["td"].to_str(), player.id);
    EXPECT_TRUE(fileSize(file));
    for (const char* invalidId : {"", "../1", "1234567890123456789"})
        EXPECT_EQ(json(path + invalidId)["sc"].to_str(), "1");
}

TEST_F(ServerTest, AReceiptPaysOnceHoweverOftenItIsSent) {
    const Player player = newPlayer(), other = newPlayer();
    const std::string receipt = R"({"orderId":"17","productId":"game.sample.coin.01"})";
    // The first three digits of coinCounts(), or "ref" for a refusal.
    const auto redeem = [&](const Player& sender, const std::string& receipt, const std::string& signature) {
        auto reply =
            json("/api/vd", credentials(sender) + "&plId=2&tr=\"\"&appleReceipt=\"\"&googleData=" + toPercent(receipt) +
                                "&googleSignature=" + signature + "&ac=" + encrypted(sender, 800) +
                                "&aj=" + toPercent(cipher.encrypt("2400")));
        return coinCounts(reply).substr(0, 3);
    };
    const std::string signature = server::sha256(receipt);
    EXPECT_EQ(redeem(player, receipt, server::sha256("x")), "ref");
    EXPECT_EQ(redeem(player, "17", server::sha256("17")), "ref");
    sample.writeControlFile("/api/vd = empty 1");  // accepts the receipt, but loses the answer
    EXPECT_EQ(redeem(player, receipt, signature), "ref");
    EXPECT_EQ(redeem(player, receipt, signature), "800");
    EXPECT_EQ(redeem(other, receipt, signature), "0/" + coinCounts(other).substr(2, 1));

    // Receipts for promo codes have no order number, only a token.
    for (const char* token : {"a", "b"}) {
        const std::string free = R"({"purchaseToken":")" + std::string(token) + "\"}";
        redeem(player, free, server::sha256(free));
    }
    EXPECT_EQ(coinCounts(player).substr(0, 4), "2400");
    EXPECT_EQ(redeem(player, "{}", server::sha256("{}")), "ref");

    // The support team has already given the coins for this order.
    const std::string late = R"({"orderId":"18","productId":"game.sample.coin.01"})",
                      path = sample.state + "players/" + player.id + ".txt";
    writeFile(path, readText(path).value() + "purchase = 18\n");
    EXPECT_EQ(redeem(player, late, server::sha256(late)), "240");
}

TEST_F(ServerTest, AGiftIsSentAgainUntilTheGameHasConfirmedIt) {
    const Player player = newPlayer();
    const std::string file = sample.state + "players/" + player.id + ".txt";
    writeFile(file, *readText(file) + "compensation = 7 100 5 お待たせ しました\ncompensation = 9 101 1 \n");
    const auto gifts = [&] {
        std::vector<std::string> texts;
        const picojson::value list = json("/api/gtu?gad=1&sgi=2&td=" + player.id)["cpt"];
        for (auto& gift : list.get<picojson::array>())
            texts.push_back(std::to_string(*cipher.decryptNumber(gift.get("cmd").to_str(), player.token)) + " " +
                            std::to_string(*cipher.decryptNumber(gift.get("itd").to_str(), player.token)) + " " +
                            std::to_string(*cipher.decryptNumber(gift.get("am").to_str(), player.token)) + " " +
                            gift.get("ms").to_str());
        return texts;
    };
    EXPECT_THAT(gifts(), ElementsAre("7 100 5 お待たせ しました", "9 101 1 "));
    json("/api/upcpt", credentials(player) + "&data=" + encrypted(player, 9));
    EXPECT_THAT(gifts(), ElementsAre("7 100 5 お待たせ しました"));
    json("/api/upcpt", credentials(player) + "&data=" + encrypted(player, 7) + "," + encrypted(player, 9));
    EXPECT_THAT(gifts(), IsEmpty());
}

// The save replaces that of a new player on the other device.
TEST_F(ServerTest, ACodeMovesASaveToOneDeviceOnly) {
    const Player old = newPlayer(), taker = newPlayer(), late = newPlayer();
    const auto issueCode = [&] { return json("/api/v2/migrate/rg", "gad=1&plId=2&td=" + old.id)["rd"].to_str(); };
    const auto fieldsOf = [&](const Player& sender, const std::string& code) {
        return "gad=1&td=" + sender.id + "&erd=" + toPercent(cipher.encrypt(code));
    };
    const auto mayUse = [&](const Player& sender, const std::string& code) {
        return json("/api/v2/migrate/vd?" + fieldsOf(sender, code))["vd"].get<bool>();
    };
    constexpr double accepted = 0;
    const auto use = [&](const Player& sender, const std::string& code, const std::string& sidOfSave) {
        return json("/api/v2/migrate/mg", fieldsOf(sender, code) + "&plId=2&ipId=" + sidOfSave)["msc"].get<double>();
    };
    const auto isUsed = [&](const std::string& code) {
        return json("/api/v2/migrate/ad?" + fieldsOf(old, code))["mg"].get<bool>();
    };
    const std::string code = issueCode();
    EXPECT_EQ(issueCode(), code) << "a request that comes twice must not replace the code that the player knows";
    EXPECT_FALSE(mayUse(old, code));
    EXPECT_TRUE(mayUse(taker, code));
    EXPECT_EQ(json("/api/v2/migrate/mg", fieldsOf({}, code) + "&plId=2&ipId=" + old.sid)["sc"].get<double>(), 1)
        << "a device without an ID is refused: two of them would look the same";
    EXPECT_NE(use(taker, code, taker.sid), accepted);
    EXPECT_FALSE(isUsed(code));
    EXPECT_EQ(use(taker, code, old.sid), accepted);
    EXPECT_TRUE(isUsed(code));
    EXPECT_TRUE(mayUse(taker, code)) << "the same device may repeat its request if the answer was lost";
    EXPECT_EQ(use(taker, code, old.sid), accepted);
    EXPECT_NE(use(late, code, old.sid), accepted);

    EXPECT_FALSE(mayUse(old, code));
    const std::string nextCode = issueCode();
    EXPECT_FALSE(mayUse(taker, code)) << "only the last code is valid";
    EXPECT_TRUE(mayUse(late, nextCode)) << "a save that has moved may move on";
    EXPECT_EQ(use(old, nextCode, old.sid), accepted) << "a save may also return to its first device";
    EXPECT_TRUE(isUsed(nextCode));
    EXPECT_TRUE(isUsed(code));

    // Restored from a backup, the server does not know the latest code. The device still shows it, and sends it to ask
    // whether the save has moved.
    const std::string file = sample.state + "players/" + old.id + ".txt", backup = *readText(file);
    const std::string lostCode = issueCode();
    writeFile(file, backup);
    EXPECT_FALSE(mayUse(late, lostCode));
    EXPECT_FALSE(isUsed(lostCode));
    EXPECT_TRUE(mayUse(late, lostCode));
    json("/api/v2/migrate/ad?" + fieldsOf(taker, lostCode));
    EXPECT_NE(use(late, lostCode, taker.sid), accepted) << "another player cannot claim the code";
    EXPECT_EQ(use(late, lostCode, old.sid), accepted);
    EXPECT_TRUE(isUsed(lostCode));
    EXPECT_FALSE(isUsed("no code"));
    EXPECT_TRUE(mayUse(late, lostCode)) << "the last valid code stays valid";
}

// On a new phone, the game begins with a new player, until an older save is moved there. Packs that the store delivers
// in between, but that the new player has not bought, are "found", and move into that save. Bought packs stay, or
// people could buy the cheap packs for new players again and again.
TEST_F(ServerTest, OnlyFoundPacksOfANewPlayerMoveIntoTheSave) {
    const server::Players players(sample.state, "");
    const std::string boughtPack = "1 10 2026-12-29 12:00:00 game.coin.01",
                      foundPack = "2 30 2026-12-29 12:00:00 game.coin.02 found";
    const struct {
        long paidCoins;
        // Whether the new player ever got a code for a move to another phone. Such a player may have moved, and still
        // play on that phone. So no packs are taken away when an older save replaces the new player on this phone.
        bool hasCode;
        long movedCoins;
    } newPlayers[] = {{40, false, 30}, {12, false, 12}, {-5, false, 0}, {40, true, 0}};
    for (const auto& [paidCoins, hasCode, movedCoins] : newPlayers) {
        const Player old = newPlayer(), taker = newPlayer();
        server::Player takerAtServer = *players.find(taker.id);
        takerAtServer.paidCoins = paidCoins;
        takerAtServer.purchases = {boughtPack, foundPack};
        if (hasCode) takerAtServer.migrations = {{"CODE", ""}};
        players.save(takerAtServer);
        const std::string code = json("/api/v2/migrate/rg", "gad=1&plId=2&td=" + old.id)["rd"].to_str();
        for (int attempt = 0; attempt < 2; ++attempt)  // as if the first answer was lost
            json("/api/v2/migrate/mg",
                 "gad=1&td=" + taker.id + "&erd=" + toPercent(cipher.encrypt(code)) + "&plId=2&ipId=" + old.sid);
        EXPECT_EQ(coinCounts(old), std::to_string(movedCoins) + "/500");
        EXPECT_EQ(coinCounts(taker), std::to_string(paidCoins - movedCoins) + "/500");
        const picojson::value packs = json("/api/gtu?gad=1&sgi=2&td=" + old.id)["pk"];
        EXPECT_EQ(packs.get<picojson::array>().size(), hasCode ? 0u : 1u);
    }
}

// The store delivers a pack to every phone with the buyer's account, perhaps days later. A family may share an account.
TEST_F(ServerTest, APackGoesToItsBuyerWhicheverPhoneSendsTheReceipt) {
    int orders = 0;
    const auto redeem = [&](const Player& sender, const std::string& buyerSid) {
        const std::string receipt = R"({"orderId":"late-)" + std::to_string(++orders) +
                                    R"(","productId":"game.sample.coin.01","player":")" + buyerSid + "\"}";
        auto reply =
            json("/api/vd", credentials(sender) + "&fnd=1&googleData=" + toPercent(receipt) +
                                "&googleSignature=" + server::sha256(receipt) + "&ac=" + encrypted(sender, 10));
        return *cipher.decryptNumber(reply["ac"].to_str(), sender.token);
    };
    const Player buyer = newPlayer(), sister = newPlayer();
    EXPECT_EQ(redeem(sister, buyer.sid), 0);
    EXPECT_EQ(coinCounts(buyer), "10/500");
    EXPECT_EQ(coinCounts(sister), "0/500");

    shiftDeviceTime(60);
    const Player newGame = newPlayer();
    EXPECT_EQ(redeem(newGame, buyer.sid), 10)
        << "a buyer who has not played since may have lost the game, and started again";
    EXPECT_EQ(coinCounts(buyer), "10/500");  // tells the server that the buyer still plays
    EXPECT_EQ(redeem(newGame, buyer.sid), 0);
    EXPECT_EQ(redeem(newGame, "UNKNOWN"), 10);

    // A new player orders a pack, and then moves an older save to the phone. The pack goes to that save.
    const Player old = newPlayer(), newcomer = newPlayer();
    const std::string code = json("/api/v2/migrate/rg", "gad=1&plId=2&td=" + old.id)["rd"].to_str();
    json("/api/v2/migrate/mg",
         "gad=1&td=" + newcomer.id + "&erd=" + toPercent(cipher.encrypt(code)) + "&plId=2&ipId=" + old.sid);
    // The save of `old` is now on the newcomer's phone. But until the game restarts there, it still sends receipts as
    // `newcomer`.
    redeem(newcomer, "");
    redeem(old, newcomer.sid);
    EXPECT_EQ(coinCounts(newcomer), "0/500");
    EXPECT_EQ(coinCounts(old), "20/500");
}

TEST_F(ServerTest, ResourcePacksAreMadeFromTheFilesInTheAssetsFolder) {
    writeFile(assets + "packs.txt", "csb/ui = dice_*.png x.csb\nfont =\n");
    for (const char* file : {"dice_1.png", "x.csb", "other.png"}) writeFile(assets + file, file);
    const std::string manifestOfApp = writablePath() + "ui.manifest", folder = writablePath() + "packs/ui/";
    writeFile(manifestOfApp,
              R"({"version":"0","package":"","manifest":"https://host/prd/packs/csb/ui.manifest","files":{}})");
    const auto update = [&] {
        RefPtr<ResourcePack> pack = make<ResourcePack>(manifestOfApp, folder);
        pack->downloadUpdate();
        while (pack->state() == ResourcePack::State::Updating) step(0);
        return pack->version().substr(0, 1) + " " + std::to_string(filesIn(folder).size());
    };
    EXPECT_EQ(update(), "1 2");
    writeFile(assets + "dice_2.png", "new");
    makeFolder(assets + "download/csb/ui");
    writeFile(assets + "download/csb/ui/only.png", "here");
    EXPECT_EQ(update(), "1 4");
    sample.writeControlFile("pack version = 2");
    EXPECT_EQ(update(), "2 4");
    EXPECT_EQ(sendRequest("/prd/packs/2/csb/ui/other.png").status, 404);
}

TEST_F(ServerTest, FilesOutsideThePublicFoldersCannotBeDownloaded) {
    const Player player = newPlayer();
    makeFolder(sample.state + "cloud/bucket");
    writeFile(sample.state + "cloud/bucket/A.db", "data");
    EXPECT_EQ(sendRequest("/s/bucket/A.db").text(), "data");
    sendRequest("/api/act?gad=1&td=1&lid=1000&erd=A&dl=A&st=404");
    EXPECT_THAT(sample.takeRequests(), IsSupersetOf({"GET /s/", "GET /api/act?gad=1&lid=1000&st=404"}));
    const std::string paths[] = {"/s/../players/" + player.id + ".txt",
                                 "/s/%2E%2E/players/" + player.id + ".txt",
                                 "/s/" + sample.state + "codes.txt",
                                 "/s/bucket",
                                 "/s/",
                                 "/prd/json/../../assets/settings.txt",
                                 "/ad/settings.txt"};
    for (const std::string& path : paths) EXPECT_EQ(sendRequest(path).status, 404) << path;
}

TEST_F(ServerTest, EachFaultInTheControlFileHasItsEffect) {
    Player player = newPlayer();
    const std::string countsBefore = coinCounts(player), path = "/api/fc";
    const auto earn = [&] { return sendRequest(path, credentials(player) + "&ac=" + encrypted(player, 1)); };
    struct {
        std::string fault;
        int status;
        std::string body;
    } const faults[] = {{"refuse", 200, "{\"sc\":1}"}, {"page", 200, "<html"}, {"404", 404, ""}, {"503", 503, ""}};
    for (auto& [fault, status, body] : faults) {
        sample.writeControlFile(path + " = " + fault);
        const HttpResponse answer = earn();
        EXPECT_EQ(answer.status, status) << fault;
        EXPECT_THAT(answer.text(), HasSubstr(body)) << fault;
    }
    EXPECT_EQ(coinCounts(player), countsBefore);

    sample.writeControlFile("# a comment\n" + path + " = silent 2");
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(earn().status, 0);
        fetchToken(player);
    }
    EXPECT_NE(coinCounts(player), countsBefore);
    EXPECT_EQ(readText(sample.state + "control.txt"), "# a comment\n");
}

TEST_F(ServerTest, ThePictureAndThePagesOfAnAdExist) {
    writeFile(assets + "ad_post.png", "picture");
    auto ad = json("/yie/ld/nad?apiv=1.0.0&zoneid=10")["10"];
    const auto path = [](const picojson::value& url) { return url.to_str().substr(std::strlen("https://host:1")); };
    EXPECT_EQ(sendRequest(path(ad.get("icon").get("url"))).text(), "picture");
    for (const picojson::value& url :
         {ad.get("landingURL"), ad.get("trackings").get(0), ad.get("clicktrackers").get(0)})
        EXPECT_EQ(sendRequest(path(url)).status, 200) << url.to_str();
}

TEST(LinesTest, ThreadsThatFormatTimesDoNotMixThemUp) {
    constexpr int rounds = 100'000;
    std::thread other([] {
        for (int i = 0; i < rounds; ++i) server::formatTime(0);
    });
    int wrong = 0;
    for (int i = 0; i < rounds; ++i) wrong += server::formatTime(1'600'000'000) != "2020-09-13 12:26:40";
    other.join();
    EXPECT_EQ(wrong, 0);
}

TEST(SamplePacksTest, AllResourcePacksOfTheGameCanBeDownloaded) {
    SampleServer sample;
    const std::string manifests = server::buildFolder() + "assets/manifest/prd/";
    const std::string downloads = writablePath() + "packs/";
    std::size_t files = 0;
    int packs = 0;
    for (const std::string folder : {"", "csb/"})
        for (const std::string& manifest : filesIn(manifests + folder)) {
            const std::string target = downloads + manifest + "/";
            RefPtr<ResourcePack> pack = make<ResourcePack>(manifests + folder + manifest, target);
            pack->downloadUpdate();
            while (pack->state() == ResourcePack::State::Updating) step(0);
            EXPECT_TRUE(pack->version().starts_with("1.")) << manifest;
            files += filesIn(target).size();
            ++packs;
        }
    EXPECT_EQ(packs, 24);
    EXPECT_GT(files, 10);
}
