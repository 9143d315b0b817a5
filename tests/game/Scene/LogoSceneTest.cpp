#include "GameFixture.h"
#include "SceneManager.h"
#include "Utils/StringUtil.h"

using namespace engine;

class LogoSceneTest : public GameFixture {
protected:
    ~LogoSceneTest() override {
        replaceScene(make<Scene>());
        SceneManager::destroy();
    }
};

TEST_F(LogoSceneTest, TheStartGoesOnWhenTheServersComeLate) {
    setStepped(true);
    replaceScene(SceneManager::getInstance()->getScene(SceneStackInfo(SceneType::Logo)));
    Driver driver;
    EXPECT_TRUE(driver.see("//aleart_popup").wait(0.6)) << driver.error();
    EXPECT_EQ(takeAsked(), std::vector<std::string>{"/api/nst"});

    std::string time = std::to_string(static_cast<long>(deviceTime()));
    replies["/api/nst"] = R"({"mn":0,"st":")" + PWUtils::StringUtil::encryptText(time) + "\"}";
    EXPECT_TRUE(driver.tap("//btn_ok").wait(1)) << driver.error();
    const std::string master = "/prd/json/version.json.encrypted.zip";
    EXPECT_EQ(takeAsked(), (std::vector{std::string("/api/nst"), master}));
    EXPECT_EQ(messageBoxes(), 1);
    // After a return from the background.
    dispatchEvent("EVENT_CUSTOM_ON_RESUME", Value(false));
    EXPECT_EQ(takeAsked(), std::vector{master});
}
