#pragma once
#include <cstdint>
#include <string>

// What a build names for itself: keys and hosts. They stand in the file "settings.txt" of the game's assets, one
// "name = value" a line; the sample server reads the same file.
struct Settings {
    std::string apiHost, storageHost, statisticsHost, adHost;
    std::string storageDownloadEndpoint, migrationBucket, backupBucket;  // of the cloud; the first ends in "/"
    std::string certificateAuthority;    // a PEM file; "" for the system's own authorities alone
    std::string textKey, textIv;         // protect the fields of requests; hexadecimal
    std::string databaseKey;             // 20 letters
    std::uint8_t scrambleKey = 0;        // each byte of the shipped files is XORed with it,
    std::uint8_t masterScrambleKey = 0;  // and with this one each of the master data's
    std::string appPackage, appTitle;    // as the ad network knows the app
    std::string officialPageUrl, supportMailAddress;
    bool debugMenu = false;  // whether a developer may open it at all
};

const Settings& settings();  // read on first use
