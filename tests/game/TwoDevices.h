#pragma once
#include "DataModel/Game/PlayerEntity.h"
#include "Native/AWSNativeBridge.h"
#include "SampleGame.h"
#include "Service/Server/CloudStorage.h"
#include "Service/Server/ServerService.h"
#include "tests/Run.h"
#include "tests/server/SampleServer.h"
#include <filesystem>

// The game's server, the cloud storage for backups, and two devices, each with its own player.
class TwoDevices : public SampleGame {
protected:
    TwoDevices() {
        engine::setJavaStandIn("uploadToS3", [this](const std::vector<engine::JavaValue>& arguments) {
            const std::string file = cloud + text(arguments[0]) + "/" + text(arguments[1]);
            engine::makeFolder(file.substr(0, file.rfind('/')));
            if (uploadError == 0) engine::writeFile(file, *engine::readPlainFile(text(arguments[2])));
            ++uploadTime;
            if (cloudAnswers) engine::post([this] { NativeExt::AWSNativeBridge::cbAws(uploadError); });
            return engine::JavaValue();
        });
        engine::setJavaStandIn("validateS3", [this](const std::vector<engine::JavaValue>& arguments) {
            bool exists = engine::fileSize(cloud + text(arguments[0]) + "/" + text(arguments[1])).has_value();
            engine::post([=, this] { NativeExt::AWSNativeBridge::cbAwsValidate(exists, exists ? uploadTime : 0); });
            return engine::JavaValue();
        });
        std::filesystem::create_directories(second);
        std::filesystem::copy_file(databasePath(), second + "zuta.db");
        playOn(second);
        playOn(first);
    }

    // `device`: `first` or `second`. If it has no account yet, the game gets one.
    void playOn(const std::string& device) {
        engine::setWritablePath(device);
        start();
        game()->_playerEntity->tutorial_phase = TutorialPhase::NewPlayer;  // only a new player gets an account
        api()->initUserData();
        run(0.5);
        game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
    }
    static std::string text(const engine::JavaValue& value) { return std::get<std::string>(value); }

    const std::string first = engine::writablePath(), second = first + "second/";  // the devices' folders
    SampleServer server;
    const std::string cloud = server.state + "cloud/";
    long uploadTime = 1'600'000'000;
    bool cloudAnswers = true;
    int uploadError = 0;
};
