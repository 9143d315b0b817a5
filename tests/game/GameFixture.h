#pragma once
#include "CryptoWick.h"
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Transaction.h"
#include "GameManager.h"
#include "GameTest.h"
#include "Settings.h"

// A game whose master data has only the rows in `master`. The test plays the server: `replies` has the reply to each
// path, and takeRequests() what was requested.
class GameFixture : public GameTest {
protected:
    GameFixture() {
        engine::setHttpTransport([this](const engine::HttpRequest& request) { return answer(request); });
        // Without clothes for all six characters, the game cannot start.
        for (const char* chara : {"1", "2", "3", "4", "5", "6"})
            master["clothes"].push_back({{"id", chara}, {"chara_id", chara}});
        master["word_param"] = {{{"id", "1"}, {"server_error_text", "error"}}};
    }

    ~GameFixture() override {
        GameManager::destroy();
        awaitAnswers();
        for (const std::string& method : answeredMethods) engine::setJavaStandIn(method, nullptr);
    }

    void answerJavaCall(const std::string& method,
                        std::function<engine::JavaValue(const std::vector<engine::JavaValue>&)> answer) {
        answeredMethods.push_back(method);
        engine::setJavaStandIn(method, std::move(answer));
    }

    GameManager* startGame() {
        importMaster();
        EXPECT_TRUE(GameManager::getInstance()->init());
        engine::step(0);
        return GameManager::getInstance();
    }

    // Missing columns become 0 or empty.
    void importMaster() {
        Transaction import;
        for (int type = 0; type <= static_cast<int>(kMasterType::Collaboration); ++type) {
            ParsedArchive archive;
            for (db::Table* table : masterTables(static_cast<kMasterType>(type))) {
                auto &structure = archive[table->name() + "Structure"], &rows = archive[table->name() + "Detail"];
                structure.resize(2);
                for (const db::Column& column : table->columns()) {
                    structure[0].push_back(column.name);
                    using enum db::Column::CppType;
                    structure[1].push_back(column.cppType == Text                                ? "TEXT NOT NULL"
                                           : column.cppType == Float || column.cppType == Double ? "REAL NOT NULL"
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

    // A success. `otherFields` begins with a comma.
    static std::string reply(const std::map<std::string, std::string>& fields, const std::string& otherFields = "") {
        std::string json = "{\"sc\":0" + otherFields;
        for (const auto& [name, value] : fields) json += ",\"" + name + "\":\"" + value + "\"";
        return json + "}";
    }

    // Enough frames for every answer and its callback.
    static void awaitAnswers() {
        for (int frame = 0; frame < 12; ++frame) engine::step(0);
    }

    // The requests since the last call, such as "api/sp?td=1".
    std::vector<std::string> takeRequests() {
        awaitAnswers();
        return std::exchange(requests, {});
    }

    static int takeMessageBoxCount() {
        int count = static_cast<int>(engine::systemRequests().size());
        engine::clearSystemRequests();
        return count;
    }

    std::map<std::string, RowList> master;       // by table
    std::map<std::string, std::string> replies;  // by path; other requests get no answer

private:
    // Called on the network's thread.
    engine::HttpResponse answer(const engine::HttpRequest& request) {
        std::string path = request.url.substr(request.url.find('/', 8)),
                    fields(request.body.begin(), request.body.end());
        if (path.starts_with("/prd/packs/")) return {};  // requested at every start
        requests.push_back(path + (fields.empty() ? "" : "?" + fields));
        auto reply = replies.find(path.substr(0, path.find('?')));
        if (reply == replies.end()) return {};
        return {true, 200, {reply->second.begin(), reply->second.end()}, ""};
    }

    std::vector<std::string> requests, answeredMethods;
};
