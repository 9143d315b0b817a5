#include "Utils/MasterDataArchive.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/Rows.h"
#include "Settings.h"
#include "engine/base/Log.h"
#include "engine/io/Json.h"
#include "engine/io/Zip.h"
#include <algorithm>
#include <ranges>

using picojson::array;
using picojson::object;

// Each archive has two versions: the latest one at the server, and the one on this device. If they differ, the game
// downloads the archive again.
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

// Null for the archive "version", which has no version of its own.
static const MasterArchive* findVersionedArchive(kMasterType type) {
    const auto archive = std::ranges::find(versionedMasterArchives(), type, &MasterArchive::type);
    return archive == versionedMasterArchives().end() ? nullptr : &*archive;
}

std::string masterArchiveUrl(kMasterType type) {
    const MasterArchive* archive = findVersionedArchive(type);
    const std::string name = archive ? archive->name : "version";
    return "https://" + settings().storageHost + "/prd/json/" + name + ".json.encrypted.zip";
}

bool isAnyMasterArchiveOutdated(const PlayerEntity& player) {
    const std::optional<VersionInfoEntity> versions = masterVersions();
    if (!versions) return false;
    return std::ranges::any_of(versionedMasterArchives(), [&](const MasterArchive& archive) {
        return archive.latestVersion(*versions) != archive.installedVersion(player);
    });
}

// ---- Reading ----

namespace {

std::string toText(const picojson::value& value) {
    if (value.is<std::string>()) return value.get<std::string>();
    if (!value.is<double>()) throw std::runtime_error("a value is neither a text nor a number");
    return std::to_string(value.get<double>());
}

Texts readRow(const picojson::value& row, std::size_t columnCount) {
    const object& cells = row.get<object>();
    Texts texts;
    for (std::size_t i = 0; i < columnCount; ++i) texts.push_back(toText(cells.at("key_" + std::to_string(i))));
    return texts;
}

// Each row has its cells as "key_0", "key_1" and so on. Only the two header rows tell how many there are, in "num".
void readTable(const std::string& name, const object& tables, ParsedArchive& parsed) {
    constexpr std::size_t headerCount = 2;  // the first two rows have the columns' names and types
    try {
        const array& rows = tables.at(name).get<array>();
        std::size_t columnCount = 0;
        for (const picojson::value& header : rows | std::views::take(headerCount)) {
            columnCount = static_cast<std::size_t>(header.get<object>().at("num").get<double>());
            parsed[name + "Structure"].push_back(readRow(header, columnCount));
        }
        for (const picojson::value& row : rows | std::views::drop(headerCount))
            parsed[name + "Detail"].push_back(readRow(row, columnCount));
    } catch (const std::exception&) {
        throw std::runtime_error("the table " + name + " is missing, lacks a value or has one of another type");
    }
}

// Throws if a table is missing or broken.
ParsedArchive parse(const std::string& json, kMasterType archive) {
    picojson::value root = engine::parseJson(json);
    if (!root.is<object>()) throw std::runtime_error("it holds no JSON object");
    const object& tables = root.get<object>().at("gameMaster").get<object>();
    ParsedArchive parsed;
    for (const db::Table* table : masterTables(archive)) readTable(table->name(), tables, parsed);
    return parsed;
}

void storeArchiveVersion(kMasterType type) {
    const MasterArchive* archive = findVersionedArchive(type);
    if (!archive) return;
    const int version = archive->latestVersion(rowOrBlank<VersionInfoEntity>(1));
    PlayerDAO<PlayerEntity>::getInstance()->updateBySentence(archive->versionColumn() + " = ?", "id = 1",
                                                             {std::to_string(version)});
}

std::string unscramble(const engine::Bytes& file) {
    std::string json(file.begin(), file.end());
    for (char& byte : json) byte = static_cast<char>(byte ^ settings().masterScrambleByte);
    return json;
}

}  // namespace

// Installs a downloaded archive: a zip with one scrambled JSON file.
bool parseMasterData(kMasterType archive, const engine::Bytes& download) {
    try {
        const auto file = engine::readFirstFile(download);
        if (!file) throw std::runtime_error("it is no zip file");
        const ParsedArchive tables = parse(unscramble(*file), archive);
        auto onImported = [archive] { storeArchiveVersion(archive); };
        const int errorCode = importMasterTables(archive, tables, onImported);  // a failure is in the log already
        return errorCode == 0;
    } catch (const std::exception& error) {
        engine::logWarning("%s cannot be used: %s", masterArchiveUrl(archive).c_str(), error.what());
        return false;
    }
}
