#pragma once
#include <cstdint>
#include <string>

// The keys, hosts and options of a build, from the asset "settings.txt", which the sample server reads, too.
struct Settings {
    std::string apiHost, storageHost, statisticsHost, adHost;
    // The endpoint ends in "/".
    std::string storageDownloadEndpoint, migrationBucket, backupBucket;
    std::string certificateAuthority;     // a PEM file with further trusted certificates; "": none
    std::string apiAesKey, apiAesIv;      // for the fields of requests, in hexadecimal
    std::string databaseKey;              // encrypts the player's file; 20 letters
    std::uint8_t scrambleKey = 0;         // XORed with each byte of the shipped files
    std::uint8_t masterScrambleByte = 0;  // XORed with each byte of the master data
    std::string appPackage, appTitle;     // the store's product ids begin with appPackage
    std::string officialPageUrl, supportMailAddress;
    bool debugMenu = false;  // also needs GAME_DEBUG=1 in the environment
};

const Settings& settings();  // the first call reads settings.txt
