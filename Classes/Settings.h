#pragma once
#include <cstdint>
#include <string>

// The keys, hosts and options of a build, from the asset "settings.txt": one "name = value" a line. The sample server
// reads the same file.
struct Settings {
    std::string apiHost, storageHost, statisticsHost, adHost;
    std::string storageDownloadEndpoint, migrationBucket, backupBucket;  // cloud storage; the URL ends in "/"
    std::string certificateAuthority;     // a PEM file; "" trusts only the system's authorities
    std::string apiAesKey, apiAesIv;      // encrypt the fields of requests; hexadecimal
    std::string databaseKey;              // 20 letters
    std::uint8_t scrambleKey = 0;         // XORed with each byte of the shipped files
    std::uint8_t masterScrambleByte = 0;  // XORed with each byte of the master data
    std::string appPackage, appTitle;     // the ids of the store's products begin with appPackage
    std::string officialPageUrl, supportMailAddress;
    bool debugMenu = false;  // whether the debug menu can be enabled in this build
};

const Settings& settings();  // the first call reads the file
