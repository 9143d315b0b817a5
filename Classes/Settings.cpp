#include "Settings.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include <map>
#include <sstream>

static std::string trimmed(const std::string& text) {
    constexpr const char* blanks = " \t\r";
    std::size_t first = text.find_first_not_of(blanks);
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

static Settings readSettings() {
    Settings settings;
    std::map<std::string, std::string*> texts{
        {"api_host", &settings.apiHost},
        {"storage_host", &settings.storageHost},
        {"ad_host", &settings.adHost},
        {"statistics_host", &settings.statisticsHost},
        {"api_aes_key", &settings.apiAesKey},
        {"api_aes_iv", &settings.apiAesIv},
        {"app_package", &settings.appPackage},
        {"database_key", &settings.databaseKey},
        {"official_page_url", &settings.officialPageUrl},
        {"support_mail_address", &settings.supportMailAddress},
        {"app_title", &settings.appTitle},
        {"storage_download_endpoint", &settings.storageDownloadEndpoint},
        {"migration_bucket", &settings.migrationBucket},
        {"backup_bucket", &settings.backupBucket},
        {"certificate_authority", &settings.certificateAuthority},
    };
    auto file = engine::readPlainFile("settings.txt");
    if (!file) engine::logError("settings.txt is missing: there are no keys and no hosts");
    std::istringstream lines(file ? std::string(file->begin(), file->end()) : "");
    for (std::string line; std::getline(lines, line);) {
        std::size_t equals = line.find('=');
        if (line.starts_with('#') || equals == std::string::npos) continue;
        std::string name = trimmed(line.substr(0, equals)), value = trimmed(line.substr(equals + 1));
        auto byte = static_cast<std::uint8_t>(std::atoi(value.c_str()));
        if (name == "scramble_key")
            settings.scrambleKey = byte;
        else if (name == "master_scramble_byte")
            settings.masterScrambleByte = byte;
        else if (name == "debug_menu")
            settings.debugMenu = byte;
        else if (auto text = texts.find(name); text != texts.end())
            *text->second = value;
        else
            engine::logError("settings.txt: there is no setting \"%s\"", name.c_str());
    }
    return settings;
}

const Settings& settings() {
    static const Settings settings = readSettings();
    return settings;
}
