#include "Utils/MasterDataArchive.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/Rows.h"
#include "Settings.h"
#include "engine/base/Log.h"
#include "engine/io/Json.h"
#include "engine/io/Zip.h"
#include <algorithm>

using picojson::array;
using picojson::object;

const std::vector<MasterArchive>& versionedMasterArchives() {
    using V = VersionInfoEntity;
    using P = PlayerEntity;
    using enum kMasterType;
    static const std::vector<MasterArchive> archives{
        {Common, "common", &V::common_version, &P::common_version},
        {Sugoroku, "sugoroku", &V::sugoroku_version, &P::sugoroku_version},
        {Room, "room", &V::room_version, &P::room_version},
        {Story, "story", &V::story_version, &P::story_version},
        {QuizeStory, "quize_story", &V::quize_story_version, &P::quize_story_version},
        {Event, "event", &V::event_version, &P::event_version},
        {Dungeon, "dungeon", &V::dungeon_version, &P::dungeon_version},
        {Compensation, "compensation", &V::compensation_version, &P::compensation_version},
        {Casino, "casino", &V::casino_version, &P::casino_version},
        {Collaboration, "collaboration", &V::collaboration_version, &P::collaboration_version},
    };
    return archives;
}

std::optional<VersionInfoEntity> masterVersions() { return rowById<VersionInfoEntity>(1); }

std::string MasterArchive::versionColumn() const { return std::string(name) + "_version"; }

std::string masterArchiveUrl(kMasterType archive) {
    std::string name = "version";
    for (const MasterArchive& other : versionedMasterArchives())
        if (other.type == archive) name = other.name;
    return "https://" + settings().storageHost + "/prd/json/" + name + ".json.encrypted.zip";
}

bool isAnyMasterArchiveOutdated(const PlayerEntity& player) {
    const auto versions = masterVersions();
    return versions && std::ranges::any_of(versionedMasterArchives(), [&](const MasterArchive& archive) {
               return (*versions).*archive.wanted != player.*archive.stored;
           });
}

// ---- Reading ----

namespace {

// Accepts a number in a text column, and a text in any other column.
std::string textOf(const picojson::value& value) {
    if (value.is<std::string>()) return value.get<std::string>();
    if (!value.is<double>()) throw std::runtime_error("a value is neither a text nor a number");
    char text[400];
    return {text, static_cast<std::size_t>(std::snprintf(text, sizeof text, "%f", value.get<double>()))};
}

Texts rowOf(const picojson::value& row, std::size_t columns) {
    const object& cells = row.get<object>();
    Texts texts;
    for (std::size_t i = 0; i < columns; ++i) texts.push_back(textOf(cells.at("key_" + std::to_string(i))));
    return texts;
}

// The first two rows tell the columns' names and types, the others hold the data.
void readTable(const std::string& name, const object& tables, ParsedArchive& parsed) try {
    const array& rows = tables.at(name).get<array>();
    std::size_t columns = 0;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if (i < 2) columns = static_cast<std::size_t>(rows[i].get<object>().at("num").get<double>());
        parsed[name + (i < 2 ? "Structure" : "Detail")].push_back(rowOf(rows[i], columns));
    }
} catch (const std::exception&) {
    throw std::runtime_error("the table " + name + " is missing, lacks a value or has one of another type");
}

ParsedArchive parse(const std::string& json, kMasterType archive) {
    picojson::value root = engine::parseJson(json);
    if (!root.is<object>()) throw std::runtime_error("it holds no JSON object");
    const object& tables = root.get<object>().at("gameMaster").get<object>();
    ParsedArchive parsed;
    for (const db::Table* table : masterTables(archive)) readTable(table->name(), tables, parsed);
    return parsed;
}

void storeVersion(kMasterType archive) {
    for (const MasterArchive& other : versionedMasterArchives())
        if (other.type == archive)
            PlayerDAO<PlayerEntity>::getInstance()->updateBySentence(
                other.versionColumn() + " = ?", "id = 1",
                {std::to_string(rowOrBlank<VersionInfoEntity>(1).*other.wanted)});
}

}  // namespace

bool parseMasterData(kMasterType archive, const engine::Bytes& download) {
    try {
        const auto file = engine::readFirstFile(download);
        if (!file) throw std::runtime_error("it is no zip file");
        std::string json(file->begin(), file->end());
        for (char& byte : json) byte = static_cast<char>(byte ^ settings().masterScrambleByte);
        return importMasterTables(archive, parse(json, archive), [archive] { storeVersion(archive); }) == 0;
    } catch (const std::exception& error) {
        engine::logWarning("%s cannot be used: %s", masterArchiveUrl(archive).c_str(), error.what());
        return false;
    }
}
