#pragma once
#include "CryptoWick.h"
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Transaction.h"
#include "GameManager.h"
#include "GameTest.h"
#include "Settings.h"

// A game that runs on master data of the test's own. The test plays the server: it says what each path replies, and
// reads what the game asked.
class GameFixture : public GameTest {
protected:
    GameFixture() {
        engine::setHttpTransport([this](const engine::HttpRequest& request) { return answer(request); });
        // The party has to wear something.
        for (const char* chara : {"1", "2", "3", "4", "5", "6"})
            master["clothes"].push_back({{"id", chara}, {"chara_id", chara}});
        master["word_param"] = {{{"id", "1"}, {"server_error_text", "error"}}};
    }

    ~GameFixture() override {
        GameManager::destroy();
        settle();
        for (const std::string& method : standIns) engine::setJavaStandIn(method, nullptr);
    }

    // Answers the game's calls of the Java side during this test.
    void standIn(const std::string& method,
                 std::function<engine::JavaValue(const std::vector<engine::JavaValue>&)> answer) {
        standIns.push_back(method);
        engine::setJavaStandIn(method, std::move(answer));
    }

    // The game with the rows of `master`; columns that they leave out are 0 or empty.
    GameManager* startGame() {
        importMaster();
        EXPECT_TRUE(GameManager::getInstance()->init());
        engine::step(0);
        return GameManager::getInstance();
    }

    void importMaster() {
        Transaction import;
        for (int type = 0; type <= static_cast<int>(kMasterType::Collaboration); ++type) {
            ParsedArchive archive;
            for (db::Table* table : masterTables(static_cast<kMasterType>(type))) {
                auto &structure = archive[table->name() + "Structure"], &rows = archive[table->name() + "Detail"];
                structure.resize(2);
                for (const db::Column& column : table->columns()) {
                    structure[0].push_back(column.name);
                    using enum db::Column::Field;
                    structure[1].push_back(column.field == Text                              ? "TEXT NOT NULL"
                                           : column.field == Float || column.field == Double ? "REAL NOT NULL"
                                                                                             : "INTEGER NOT NULL");
                }
                for (RowMap& row : master[table->name()]) {
                    Texts& texts = rows.emplace_back();
                    for (const db::Column& column : table->columns())
                        texts.push_back(row.contains(column.name) ? row[column.name] : "");
                }
            }
            EXPECT_EQ(importMasterTables(static_cast<kMasterType>(type), archive), 0);
        }
        import.commit();
    }

    // A successful reply ("sc":0) with these fields, as texts.
    static std::string reply(const std::map<std::string, std::string>& fields, const std::string& more = "") {
        std::string json = "{\"sc\":0" + more;
        for (const auto& [name, value] : fields) json += ",\"" + name + "\":\"" + value + "\"";
        return json + "}";
    }

    // Steps until every request has been answered and its callback has run.
    static void settle() {
        for (int frame = 0; frame < 12; ++frame) engine::step(0);
    }

    std::vector<std::string> takeAsked() {
        settle();
        return std::exchange(asked, {});
    }

    static int messageBoxes() {
        int count = static_cast<int>(engine::systemRequests().size());
        engine::clearSystemRequests();
        return count;
    }

    std::map<std::string, RowList> master;
    std::map<std::string, std::string> replies;  // by path; what has none gets no answer

private:
    // Called on the network's thread.
    engine::HttpResponse answer(const engine::HttpRequest& request) {
        std::string path = request.url.substr(request.url.find('/', 8)),
                    fields(request.body.begin(), request.body.end());
        if (path.starts_with("/prd/packs/")) return {};  // asked for at every start
        asked.push_back(path + (fields.empty() ? "" : "?" + fields));
        auto reply = replies.find(path.substr(0, path.find('?')));
        if (reply == replies.end()) return {};
        return {true, 200, {reply->second.begin(), reply->second.end()}, ""};
    }

    std::vector<std::string> asked, standIns;
};
