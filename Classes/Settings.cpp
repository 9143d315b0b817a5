#include "Settings.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include <map>
#include <sstream>

static std::string trim(const std::string& text) {
    constexpr const char* blanks = " \t\r";
    const std::size_t first = text.find_first_not_of(blanks);
    if (first == std::string::npos) return "";
    const std::size_t last = text.find_last_not_of(blanks);
    return text.substr(first, last - first + 1);
}

static std::uint8_t toByte(const std::string& number) { return static_cast<std::uint8_t>(std::atoi(number.c_str())); }

static void applySetting(Settings& settings, const std::string& name, const std::string& value) {
    const std::map<std::string, std::string*> texts{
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
    const auto text = texts.find(name);
    if (text != texts.end())
        *text->second = value;
    else if (name == "scramble_key")
        settings.scrambleKey = toByte(value);
    else if (name == "master_scramble_byte")
        settings.masterScrambleByte = toByte(value);
    else if (name == "debug_menu")
        settings.debugMenu = toByte(value) != 0;
    else
        engine::logError("settings.txt: there is no setting \"%s\"", name.c_str());
}

// Not the player's settings, but those of the build, such as hosts and keys.
static Settings readSettings() {
    Settings settings;
    const auto file = engine::readPlainFile("settings.txt");
    if (!file) {
        engine::logError("settings.txt is missing: there are no keys and no hosts");
        return settings;
    }
    std::istringstream lines(std::string(file->begin(), file->end()));
    std::string line;
    while (std::getline(lines, line)) {
        const std::size_t equalsSign = line.find('=');
        const bool isComment = line.starts_with('#');
        if (isComment || equalsSign == std::string::npos) continue;
        applySetting(settings, trim(line.substr(0, equalsSign)), trim(line.substr(equalsSign + 1)));
    }
    return settings;
}

const Settings& settings() {
    static const Settings settings = readSettings();
    return settings;
}
