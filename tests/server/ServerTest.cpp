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

// Asks the server as the game does, on one device and on another.
class ServerTest : public testing::Test {
protected:
    static std::string makeAssets() {
        std::string assets = writablePath() + "assets/";
        makeFolder(assets);
        writeFile(assets + "settings.txt", "api_aes_key = " + std::string(key) + "\napi_aes_iv = " + vector + "\n");
        return assets;
    }

    HttpResponse ask(const std::string& path, const std::string& form = "") {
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
        picojson::parse(value, ask(path, form).text());
        return value.is<picojson::object>() ? value.get<picojson::object>() : picojson::object();
    }

    struct Player {
        std::string id, token, sid;
    };
    Player newPlayer() {
        auto reply = json("/api/gtu?gad=1&sgi=1&vsn=1.0.0&ua=x");
        return {reply["td"].to_str(), *cipher.decrypt(reply["tn"].to_str()), reply["sid"].to_str()};
    }
    // Each deal brings a new one.
    void learnToken(Player& player) {
        player.token = *cipher.decrypt(json("/api/gtu?gad=1&sgi=4&td=" + player.id)["tn"].to_str());
    }
    std::string signedIn(const Player& player) { return "gad=1&td=" + player.id + "&tn=" + player.token; }
    std::string number(const Player& player, long number) { return toPercent(cipher.protect(number, player.token)); }
    // The reply's counts as "paid/free", or "refused".
    std::string coins(picojson::object reply) {
        if (reply["sc"].to_str() != "0") return "refused";
        const std::string token = *cipher.decrypt(reply["tn"].to_str());
        return std::to_string(*cipher.unprotect(reply["cn"].to_str(), token)) + "/" +
               std::to_string(*cipher.unprotect(reply["fcn"].to_str(), token));
    }
    std::string coins(const Player& player) { return coins(json("/api/gtu?gad=1&sgi=4&td=" + player.id)); }

    const std::string assets = makeAssets();
    const Cipher cipher{key, vector};
    SampleServer sample{assets};
};

}  // namespace

TEST_F(ServerTest, TellsItsTimeUnlessItIsLookedAfter) {
    holdDeviceTime(1'600'000'000);
    EXPECT_EQ(ask("/api/nst").text(), R"({"mn":0,"st":"w620t/2P2na8OSzdGl7ClQ=="})");
    sample.control("clock = -60");
    EXPECT_EQ(cipher.decrypt(json("/api/nst")["st"].to_str()), "1599999940");
    sample.control("maintenance = 1");
    EXPECT_EQ(ask("/api/nst").text(), R"({"mn":1})");
}

TEST_F(ServerTest, ItsClockGoesOnToADayOfTheWeekAndStaysAhead) {
    constexpr long sunday = 1'600'000'000, day = 86400;
    auto daysOn = [&] { return (std::stol(*cipher.decrypt(json("/api/nst")["st"].to_str())) - sunday) / day; };
    holdDeviceTime(sunday);
    sample.control("day = wed");
    EXPECT_EQ(daysOn(), 3);
    shiftDeviceTime(day);
    EXPECT_EQ(daysOn(), 4);
    server::Control(sample.state).moveToDay("tue");
    EXPECT_EQ(daysOn(), 9);
}

TEST_F(ServerTest, CoinsAreSpentOnlyByWhoHasThem) {
    Player player = newPlayer();
    const Player other = newPlayer();
    const std::string earned = coins(json("/api/fc", signedIn(player) + "&plId=2&type=3,5&ac=" + number(player, 70)));
    learnToken(player);
    const long free = std::stol(earned.substr(2));
    EXPECT_EQ(coins(other), "0/" + std::to_string(free - 70));

    const auto spend = [&](const Player& who, const std::string& proof, long paid, long free) {
        return coins(json("/api/sp", proof + "&psp=" + number(who, paid) + "&fsp=" + number(who, free) +
                                         R"(&otd=7&am=1&odl={"data":[{"am":"1","itd":"100"}]})"));
    };
    EXPECT_EQ(spend(player, signedIn(player), 0, 50), "0/" + std::to_string(free - 50));
    learnToken(player);
    for (auto [paid, more] : {std::pair(1L, 0L), std::pair(0L, free), std::pair(0L, -5L)})
        EXPECT_EQ(spend(player, signedIn(player), paid, more), "refused");
    EXPECT_EQ(spend(player, "td=" + player.id + "&tn=" + other.token, 0, 1), "refused");
    EXPECT_EQ(spend(player, "td=" + player.id, 0, 1), "refused");
    EXPECT_EQ(spend(player, "td=../players/" + player.id + "&tn=" + player.token, 0, 1), "refused");

    const auto thing = [&](long value) { return R"({"am":"1","cv":")" + number(player, value) + R"(","itd":"100"})"; };
    const std::string things = "&odl={\"data\":[" + thing(30) + "," + thing(20) + "]}";
    EXPECT_EQ(coins(json("/api/scv", signedIn(player) + things)), "0/" + std::to_string(free));
    learnToken(player);
    EXPECT_EQ(coins(json("/api/scv", signedIn(player) + "&odl={\"data\":5}")), "refused");
    EXPECT_EQ(coins(player), "0/" + std::to_string(free));

    // The support can look up what was paid for.
    const std::string file = readText(sample.state + "players/" + player.id + ".txt").value();
    EXPECT_THAT(file, HasSubstr(R"( 0 50 7 1 {"data":[{"am":"1","itd":"100"}]})"));
    EXPECT_EQ(file.find("payment = "), file.rfind("payment = "));

    // A refund that took back what was spent leaves the free coins alone.
    writeFile(sample.state + "players/" + player.id + ".txt", file + "paid coins = -5\n");
    EXPECT_EQ(spend(player, signedIn(player), 0, 1), "-5/" + std::to_string(free - 1));
}

TEST_F(ServerTest, ADealThatComesTwiceCountsOnce) {
    Player player = newPlayer();
    const auto earn = [&](long amount) { return ask("/api/fc", signedIn(player) + "&ac=" + number(player, amount)); };
    EXPECT_EQ(earn(10).status, 200);
    EXPECT_EQ(earn(10).status, 500) << "the game would take a refusal for a no";
    EXPECT_EQ(coins(player), "0/510");

    learnToken(player);
    EXPECT_EQ(earn(10).status, 200) << "the same wish again";
    EXPECT_EQ(coins(player), "0/520");

    learnToken(player);
    sample.control("/api/fc = twice 1");
    EXPECT_EQ(earn(10).status, 500);
    EXPECT_EQ(coins(player), "0/530");

    learnToken(player);
    sample.control("/api/fc = late 1");
    EXPECT_EQ(earn(10).status, 0);
    EXPECT_EQ(earn(10).status, 200) << "the player tries again";
    shiftDeviceTime(40);
    EXPECT_EQ(coins(player), "0/540") << "the first one must neither count nor stop the server";
}

TEST_F(ServerTest, NobodyGetsTheNumberOfAPlayerWhoCameAfterTheLastBackup) {
    newPlayer();
    const server::Players players(sample.state, "");
    const std::string codes = sample.state + "codes.txt", backup = *readText(codes), lost = players.create().id;
    writeFile(codes, backup);
    EXPECT_NE(players.create().id, lost);
}

TEST_F(ServerTest, WhoWasLostHereCanPayAgain) {
    const Player player = newPlayer();
    const std::string file = sample.state + "players/" + player.id + ".txt", asking = "/api/gtu?gad=1&sgi=2&td=";
    removeFile(file);
    EXPECT_EQ(json(asking + player.id)["td"].to_str(), player.id);
    EXPECT_TRUE(fileSize(file));
    for (const char* wrong : {"", "../1", "1234567890123456789"}) EXPECT_EQ(json(asking + wrong)["sc"].to_str(), "1");
}

TEST_F(ServerTest, APurchaseCountsOnceHoweverOftenItIsSent) {
    const Player player = newPlayer(), other = newPlayer();
    const std::string receipt = R"({"orderId":"17","productId":"game.sample.coin.01"})";
    const auto buy = [&](const Player& who, const std::string& receipt, const std::string& signature) {
        auto reply =
            json("/api/vd", signedIn(who) + "&plId=2&tr=\"\"&appleReceipt=\"\"&googleData=" + toPercent(receipt) +
                                "&googleSignature=" + signature + "&ac=" + number(who, 800) +
                                "&aj=" + toPercent(cipher.encrypt("2400")));
        return coins(reply).substr(0, 3);
    };
    const std::string signature = server::sha256(receipt);
    EXPECT_EQ(buy(player, receipt, server::sha256("x")), "ref");
    EXPECT_EQ(buy(player, "17", server::sha256("17")), "ref");
    sample.control("/api/vd = empty 1");  // it counts, and the game never hears of it
    EXPECT_EQ(buy(player, receipt, signature), "ref");
    EXPECT_EQ(buy(player, receipt, signature), "800");
    EXPECT_EQ(buy(other, receipt, signature), "0/" + coins(other).substr(2, 1));

    // Purchases by promo code have no order.
    for (const char* token : {"a", "b"}) {
        const std::string free = R"({"purchaseToken":")" + std::string(token) + "\"}";
        buy(player, free, server::sha256(free));
    }
    EXPECT_EQ(coins(player).substr(0, 4), "2400");
    EXPECT_EQ(buy(player, "{}", server::sha256("{}")), "ref");

    // The support has paid for this one.
    const std::string late = R"({"orderId":"18","productId":"game.sample.coin.01"})",
                      path = sample.state + "players/" + player.id + ".txt";
    writeFile(path, readText(path).value() + "purchase = 18\n");
    EXPECT_EQ(buy(player, late, server::sha256(late)), "240");
}

TEST_F(ServerTest, GiftsComeUntilTheyAreConfirmed) {
    const Player player = newPlayer();
    const std::string file = sample.state + "players/" + player.id + ".txt";
    writeFile(file, *readText(file) + "compensation = 7 100 5 お待たせ しました\ncompensation = 9 101 1 \n");
    const auto gifts = [&] {
        std::vector<std::string> texts;
        const picojson::value list = json("/api/gtu?gad=1&sgi=2&td=" + player.id)["cpt"];
        for (auto& gift : list.get<picojson::array>())
            texts.push_back(std::to_string(*cipher.unprotect(gift.get("cmd").to_str(), player.token)) + " " +
                            std::to_string(*cipher.unprotect(gift.get("itd").to_str(), player.token)) + " " +
                            std::to_string(*cipher.unprotect(gift.get("am").to_str(), player.token)) + " " +
                            gift.get("ms").to_str());
        return texts;
    };
    EXPECT_THAT(gifts(), ElementsAre("7 100 5 お待たせ しました", "9 101 1 "));
    json("/api/upcpt", signedIn(player) + "&data=" + number(player, 9));
    EXPECT_THAT(gifts(), ElementsAre("7 100 5 お待たせ しました"));
    json("/api/upcpt", signedIn(player) + "&data=" + number(player, 7) + "," + number(player, 9));
    EXPECT_THAT(gifts(), IsEmpty());
}

TEST_F(ServerTest, DataMovesToOneDeviceOnly) {
    const Player old = newPlayer(), taker = newPlayer(), late = newPlayer();
    const auto begin = [&] { return json("/api/v2/migrate/rg", "gad=1&plId=2&td=" + old.id)["rd"].to_str(); };
    const auto about = [&](const Player& who, const std::string& code) {
        return "gad=1&td=" + who.id + "&erd=" + toPercent(cipher.encrypt(code));
    };
    const auto mayTake = [&](const Player& who, const std::string& code) {
        return json("/api/v2/migrate/vd?" + about(who, code))["vd"].get<bool>();
    };
    const auto take = [&](const Player& who, const std::string& code, const std::string& sid) {
        return json("/api/v2/migrate/mg", about(who, code) + "&plId=2&ipId=" + sid)["msc"].get<double>();
    };
    const auto isTaken = [&](const std::string& code) {
        return json("/api/v2/migrate/ad?" + about(old, code))["mg"].get<bool>();
    };
    const std::string outdated = begin(), code = begin();
    EXPECT_FALSE(mayTake(taker, outdated));
    EXPECT_FALSE(mayTake(old, code));
    EXPECT_TRUE(mayTake(taker, code));
    EXPECT_EQ(json("/api/v2/migrate/mg", about({}, code) + "&plId=2&ipId=" + old.sid)["sc"].get<double>(), 1)
        << "two devices without a user would look the same";
    EXPECT_NE(take(taker, code, taker.sid), 0);
    EXPECT_FALSE(isTaken(code));
    EXPECT_EQ(take(taker, code, old.sid), 0);
    EXPECT_TRUE(isTaken(code));
    EXPECT_TRUE(mayTake(taker, code)) << "when the first answer was lost";
    EXPECT_EQ(take(taker, code, old.sid), 0);
    EXPECT_NE(take(late, code, old.sid), 0);

    EXPECT_FALSE(mayTake(old, code));
    const std::string next = begin();
    EXPECT_TRUE(mayTake(late, next)) << "the moved player may move on";
    EXPECT_EQ(take(old, next, old.sid), 0) << "or back";
    EXPECT_TRUE(isTaken(next));
    EXPECT_TRUE(isTaken(code));

    // The servers go on from a backup that lacks the code which the device shows.
    const std::string file = sample.state + "players/" + old.id + ".txt", backup = *readText(file), lost = begin();
    writeFile(file, backup);
    EXPECT_FALSE(mayTake(late, lost));
    EXPECT_FALSE(isTaken(lost));
    EXPECT_TRUE(mayTake(late, lost));
    json("/api/v2/migrate/ad?" + about(taker, lost));
    EXPECT_NE(take(late, lost, taker.sid), 0) << "another player cannot claim it";
    EXPECT_EQ(take(late, lost, old.sid), 0);
    EXPECT_TRUE(isTaken(lost));
    EXPECT_FALSE(isTaken("no code"));
    EXPECT_TRUE(mayTake(late, lost)) << "still the last code";
}

// Else who buys a cheap pack as a newcomer, again and again, could bring it along.
TEST_F(ServerTest, OnlyPacksThatANewcomerHasFoundGoAlongWithAMove) {
    const server::Players players(sample.state, "");
    const std::string bought = "1 10 2026-12-29 12:00:00 game.coin.01",
                      found = "2 30 2026-12-29 12:00:00 game.coin.02 found";
    const struct {
        long paidCoins;
        bool hasCode;
        long taken;
    } newcomers[] = {{40, false, 30}, {12, false, 12}, {-5, false, 0}, {40, true, 0}};
    for (const auto& [paidCoins, hasCode, taken] : newcomers) {
        const Player old = newPlayer(), taker = newPlayer();
        server::Player newcomer = *players.find(taker.id);
        newcomer.paidCoins = paidCoins;
        newcomer.purchases = {bought, found};
        if (hasCode) newcomer.migrations = {{"CODE", ""}};
        players.save(newcomer);
        const std::string code = json("/api/v2/migrate/rg", "gad=1&plId=2&td=" + old.id)["rd"].to_str();
        for (int times = 0; times < 2; ++times)  // the first answer may be lost
            json("/api/v2/migrate/mg",
                 "gad=1&td=" + taker.id + "&erd=" + toPercent(cipher.encrypt(code)) + "&plId=2&ipId=" + old.sid);
        EXPECT_EQ(coins(old), std::to_string(taken) + "/500");
        EXPECT_EQ(coins(taker), std::to_string(paidCoins - taken) + "/500");
        const picojson::value told = json("/api/gtu?gad=1&sgi=2&td=" + old.id)["pk"];
        EXPECT_EQ(told.get<picojson::array>().size(), hasCode ? 0u : 1u);
    }
}

// The store delivers a pack on each phone of its account, which may be a family's, and perhaps days later.
TEST_F(ServerTest, APackComesToWhoeverPlaysOnAsItsBuyer) {
    int orders = 0;
    const auto redeem = [&](const Player& sender, const std::string& buyerSid) {
        const std::string receipt = R"({"orderId":"late-)" + std::to_string(++orders) +
                                    R"(","productId":"game.sample.coin.01","player":")" + buyerSid + "\"}";
        auto reply = json("/api/vd", signedIn(sender) + "&fnd=1&googleData=" + toPercent(receipt) +
                                         "&googleSignature=" + server::sha256(receipt) + "&ac=" + number(sender, 10));
        return *cipher.unprotect(reply["ac"].to_str(), sender.token);
    };
    const Player buyer = newPlayer(), sister = newPlayer();
    EXPECT_EQ(redeem(sister, buyer.sid), 0);
    EXPECT_EQ(coins(buyer), "10/500");
    EXPECT_EQ(coins(sister), "0/500");

    shiftDeviceTime(60);
    const Player newGame = newPlayer();
    EXPECT_EQ(redeem(newGame, buyer.sid), 10) << "the buyer has lost her game";
    EXPECT_EQ(coins(buyer), "10/500");  // which shows that she plays on
    EXPECT_EQ(redeem(newGame, buyer.sid), 0);
    EXPECT_EQ(redeem(newGame, "UNKNOWN"), 10);

    // The old player comes to the phone of another, who had ordered a pack there.
    const Player old = newPlayer(), newcomer = newPlayer();
    const std::string code = json("/api/v2/migrate/rg", "gad=1&plId=2&td=" + old.id)["rd"].to_str();
    json("/api/v2/migrate/mg",
         "gad=1&td=" + newcomer.id + "&erd=" + toPercent(cipher.encrypt(code)) + "&plId=2&ipId=" + old.sid);
    redeem(newcomer, "");  // before the next start
    redeem(old, newcomer.sid);
    EXPECT_EQ(coins(newcomer), "0/500");
    EXPECT_EQ(coins(old), "20/500");
}

TEST_F(ServerTest, PacksFollowFromTheAssets) {
    writeFile(assets + "packs.txt", "csb/ui = dice_*.png x.csb\nfont =\n");
    for (const char* file : {"dice_1.png", "x.csb", "other.png"}) writeFile(assets + file, file);
    const std::string shipped = writablePath() + "ui.manifest", folder = writablePath() + "packs/ui/";
    writeFile(shipped,
              R"({"version":"0","package":"","manifest":"https://host/prd/packs/csb/ui.manifest","files":{}})");
    const auto update = [&] {
        RefPtr<ResourcePack> pack = make<ResourcePack>(shipped, folder);
        pack->update();
        while (pack->state() == ResourcePack::State::Updating) step(0);
        return pack->version().substr(0, 1) + " " + std::to_string(filesIn(folder).size());
    };
    EXPECT_EQ(update(), "1 2");
    writeFile(assets + "dice_2.png", "new");
    makeFolder(assets + "download/csb/ui");
    writeFile(assets + "download/csb/ui/only.png", "here");
    EXPECT_EQ(update(), "1 4");
    sample.control("pack version = 2");
    EXPECT_EQ(update(), "2 4");
    EXPECT_EQ(ask("/prd/packs/2/csb/ui/other.png").status, 404);
}

TEST_F(ServerTest, GivesOutOnlyWhatIsMeantForOthers) {
    const Player player = newPlayer();
    makeFolder(sample.state + "cloud/bucket");
    writeFile(sample.state + "cloud/bucket/A.db", "data");
    EXPECT_EQ(ask("/s/bucket/A.db").text(), "data");
    ask("/api/act?gad=1&td=1&lid=1000&erd=A&dl=A&st=404");
    EXPECT_THAT(sample.requests(), IsSupersetOf({"GET /s/", "GET /api/act?gad=1&lid=1000&st=404"}));
    const std::string paths[] = {"/s/../players/" + player.id + ".txt",
                                 "/s/%2E%2E/players/" + player.id + ".txt",
                                 "/s/" + sample.state + "codes.txt",
                                 "/s/bucket",
                                 "/s/",
                                 "/prd/json/../../assets/settings.txt",
                                 "/ad/settings.txt"};
    for (const std::string& path : paths) EXPECT_EQ(ask(path).status, 404) << path;
}

TEST_F(ServerTest, MisbehavesWhenItIsTold) {
    Player player = newPlayer();
    const std::string before = coins(player), path = "/api/fc";
    const auto earn = [&] { return ask(path, signedIn(player) + "&ac=" + number(player, 1)); };
    struct {
        std::string fault;
        int status;
        std::string body;
    } const faults[] = {{"refuse", 200, "{\"sc\":1}"}, {"page", 200, "<html"}, {"404", 404, ""}, {"503", 503, ""}};
    for (auto& [fault, status, body] : faults) {
        sample.control(path + " = " + fault);
        const HttpResponse answer = earn();
        EXPECT_EQ(answer.status, status) << fault;
        EXPECT_THAT(answer.text(), HasSubstr(body)) << fault;
    }
    EXPECT_EQ(coins(player), before);

    sample.control("# a comment\n" + path + " = silent 2");
    for (int times = 0; times < 2; ++times) {
        EXPECT_EQ(earn().status, 0);
        learnToken(player);
    }
    EXPECT_NE(coins(player), before);
    EXPECT_EQ(readText(sample.state + "control.txt"), "# a comment\n");
}

TEST_F(ServerTest, AnAdNamesPicturesAndPagesThatExist) {
    writeFile(assets + "ad_post.png", "picture");
    auto ad = json("/yie/ld/nad?apiv=1.0.0&zoneid=10")["10"];
    const auto path = [](const picojson::value& url) { return url.to_str().substr(std::strlen("https://host:1")); };
    EXPECT_EQ(ask(path(ad.get("icon").get("url"))).text(), "picture");
    for (const picojson::value& url :
         {ad.get("landingURL"), ad.get("trackings").get(0), ad.get("clicktrackers").get(0)})
        EXPECT_EQ(ask(path(url)).status, 200) << url.to_str();
}

// With the game's own content.
TEST(SamplePacksTest, TheGameFetchesThemAll) {
    SampleServer sample;
    const std::string shipped = server::buildFolder() + "assets/manifest/prd/", fetched = writablePath() + "packs/";
    std::size_t files = 0;
    int packs = 0;
    for (const std::string folder : {"", "csb/"})
        for (const std::string& manifest : filesIn(shipped + folder)) {
            const std::string target = fetched + manifest + "/";
            RefPtr<ResourcePack> pack = make<ResourcePack>(shipped + folder + manifest, target);
            pack->update();
            while (pack->state() == ResourcePack::State::Updating) step(0);
            EXPECT_TRUE(pack->version().starts_with("1.")) << manifest;
            files += filesIn(target).size();
            ++packs;
        }
    EXPECT_EQ(packs, 24);
    EXPECT_GT(files, 10);
}
