#include "GameFixture.h"
#include "SceneManager.h"
#include "Utils/StringUtil.h"
#include "engine/io/Zip.h"

using namespace engine;

class LogoSceneTest : public GameFixture {
protected:
    ~LogoSceneTest() override {
        replaceScene(make<Scene>());
        SceneManager::destroy();
    }
};

TEST_F(LogoSceneTest, AfterAFailedRequestTheStartCanBeTriedAgain) {
    enter(SceneType::Logo);
    Driver driver;
    driver.see("//aleart_popup").wait(0.6);
    EXPECT_EQ(takeRequests(), std::vector<std::string>{"/api/nst"});

    std::string time = std::to_string(static_cast<long>(deviceTime()));
    replies["/api/nst"] = R"({"mn":0,"st":")" + PWUtils::StringUtil::encryptText(" " + time) + "\"}";
    for (int attempt = 0; attempt < 2; ++attempt) {  // the download of the master data's version fails each time
        driver.tap("//btn_ok").wait(1);
        EXPECT_THAT(takeRequests(), testing::ElementsAre("/api/nst", "/prd/json/version.json.encrypted.zip"));
    }
}

TEST_F(LogoSceneTest, AnAppThatIsTooOldLeadsOnlyToTheStore) {
    std::string json = R"({"gameMaster":{"version_info":[
        {"num":3,"key_0":"id","key_1":"min_version_android","key_2":"force_update_link"},
        {"num":3,"key_0":"INTEGER NOT NULL","key_1":"TEXT NOT NULL","key_2":"TEXT NOT NULL"},
        {"key_0":1,"key_1":"2.0.0","key_2":"market://game"}]}})";
    for (char& byte : json) byte = static_cast<char>(byte ^ settings().masterScrambleByte);
    const Bytes archive = writeZip({{"version.json", Bytes(json.begin(), json.end())}});
    replies["/prd/json/version.json.encrypted.zip"] = std::string(archive.begin(), archive.end());
    replies["/api/nst"] = R"({"mn":0,"st":")" + PWUtils::StringUtil::encryptText("1600000000") + "\"}";
    answerJavaCall("getVerString", [](auto&) { return std::string("1.9.9"); });
    enter(SceneType::Logo);
    Driver().wait(2).tap("//btn_ok").wait(1).tap("//btn_ok").wait(15).scene("LogoScene");
    EXPECT_EQ(takeRequests().size(), 2u);
    ASSERT_EQ(systemRequests().size(), 2u);
    EXPECT_EQ(systemRequests()[1].text, "market://game");
}
