#include "Csb/AlbumScene/CSAlbumListItem.h"
#include "Csb/AlbumScene/CSAlbumScene02.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/PlayerPresentEntity.h"
#include "DataModel/Rows.h"
#include "Native/CameraViewBridge.h"
#include "Native/CommonNativeBridge.h"
#include "SampleGame.h"
#include "Service/Album/ARService.h"
#include "Service/Album/AlbumService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Story/TutorialService.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Image.h"
#include "engine/platform/Java.h"
#include <algorithm>

using namespace engine;

namespace {

class AlbumSceneTest : public SampleGame {
protected:
    AlbumSceneTest() { game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff; }
    ~AlbumSceneTest() override {
        for (const char* method : {"onCreateCamera", "requestCameraPermission", "requestStoragePermission"})
            setJavaStandIn(method, {});
    }
    template <class... Parameters> void open(SceneType type, const Parameters&... parameters) {
        SceneStackInfo entry(type, TransitionPW::Type::White, parameters...);
        SceneManager::getInstance()->setCurrentSceneStackInfo(entry);
        enter(entry);
        player.wait(1);
    }
    // All rows have nodes with the same names.
    static Node* nodeInList(const std::string& list, const std::string& name, std::size_t index) {
        return findAll(need(runningScene(), list), name).at(index);
    }
    Driver& tapNode(Node* node) {
        const Vec2 middle = node->toWorld({node->size().width / 2, node->size().height / 2});
        return player.tap(middle.x, viewSize().height - middle.y).wait(0.7);
    }
    static bool isVisible(const std::string& path) { return need(runningScene(), path)->isVisible(); }

    // Tests have no camera, so the photos show pictures from the game's stories.
    static void takePhotos(int count) {
        constexpr int storyPictures = 13;
        for (int i = 0; i < count; ++i) {
            const int takenAt = 1'000'000'001 + i;
            const std::string file = std::to_string(takenAt) + ".jpg";
            const std::string picture = PWUtils::StringUtil::padded(i % storyPictures + 1, 3);
            writeFile(writablePath() + file, *readFile("bg_story_" + picture + ".jpg"));
            game()->getAlbumSvc()->saveCaptureChara(1, CharaType::First, takenAt, file);
        }
    }
    static std::size_t photoCount() {
        return game()->getAlbumSvc()->getCaptureCharaEntityList(CharaType::First).size();
    }

    // Before it opens the camera, the game asks for permissions by Java methods. The answer comes in a later frame.
    static void answerPermissionRequest(const char* method, bool isGranted) {
        setJavaStandIn(method, [isGranted](const std::vector<JavaValue>&) {
            post([isGranted] { NativeExt::CommonNativeBridge::cbRequestPermission(isGranted); });
            return JavaValue();
        });
    }
    static void grantAllPermissions() {
        answerPermissionRequest("requestCameraPermission", true);
        answerPermissionRequest("requestStoragePermission", true);
    }
    static ARService* arService() { return game()->getARSvc(); }

    Driver player;
};

}  // namespace

TEST_F(AlbumSceneTest, ALockedCostumeShowsAHintAndIsNotPutOn) {
    game()->getAlbumSvc()->updateRealClothes(1, 2);
    game()->findPlayerChara(CharaType::First)->love_rate = 1234;
    open(SceneType::Album);
    player.picture("album.png").drag({60, 250}, {170, 250}).wait(1).scene("AlbumScene");
    tapNode(nodeInList("//ListView", "charaBG_off", 0)).scene("AlbumCharaScene").wait(1).picture("album_page.png");
    EXPECT_FALSE(isVisible("//btn_clothes_real/new"));  // only the first costume is unlocked
    EXPECT_EQ(need<Text>(need(runningScene(), "//heart01")->parent(), "Text_02")->style().size, 48);
    player.tap("//chara").wait(0.6).tap("//btn_voice").wait(0.6).tap("//btn_clothes_real").wait(1);
    tapNode(nodeInList("//node_album_001_clothes_real", "Clipping", 0)).picture("album_costumes.png");
    EXPECT_EQ(game()->getAlbumSvc()->getCurrRealClothesId(1), 1);
    tapNode(nodeInList("//node_album_001_clothes_real", "Clipping", 4));  // a blank card opens nothing
    EXPECT_EQ(find(runningScene(), "//Goal_popup_BG"), nullptr);
    tapNode(nodeInList("//node_album_001_clothes_real", "Clipping", 1)).picture("album_locked.png");
    player.tap("//Goal_popup_BG/btn_close").wait(1).tap("//btn_close").wait(1).see("//btn_menu");
    EXPECT_EQ(game()->getAlbumSvc()->getCurrRealClothesId(1), 1);
}

TEST_F(AlbumSceneTest, PagesOfCharactersOutsideThePartyHaveFewerButtons) {
    constexpr int guest = 7, storyCharacter = 14;
    open(SceneType::AlbumChara, storyCharacter);
    player.picture("album_npc.png");
    EXPECT_FALSE(isVisible("//btn_phot") || isVisible("//btn_voice") || isVisible("//btn_reward"));
    player.tap("//btn_clothes_real").wait(1).tap("//btn_close").wait(1).tap("//btn_AR").scene("ARScene").wait(1);
    open(SceneType::AlbumChara, guest);
    EXPECT_FALSE(isVisible("//btn_present"));
    player.picture("album_guest.png").tap("//btn_voice").wait(0.6).tap("//btn_phot").scene("AlbumDetailScene").wait(1);
    player.picture("album_guests.png").see("//node_album_header", "おきゃくさんのしゃしん").see("//btn_dustBOX");
}

TEST_F(AlbumSceneTest, TheTabsOfClothesAndPresentsShowWhatThePlayerOwns) {
    game()->addPlayerClothes({21}, /*isNew=*/true);
    PlayerPresentEntity received;
    received.id = 1;
    received.chara_id = 1;
    received.present_id = 11;
    PlayerDAO<PlayerPresentEntity>::getInstance()->addRecord(received);
    open(SceneType::AlbumDetail, 1, CSAlbumScene02::Tab::Clothes);
    // From the menu, the player can take clothes out of the gift box while the wardrobe is open.
    auto* gifts = game()->getGiftBoxSvc();
    gifts->addGift(tamberlink::GCoinID::None, {.item_type = "C", .param = 31}, "");
    gifts->receiveAllItem(gifts->getGiftDTOList(), 0);
    player.tap(118, 800).wait(0.5).picture("album_clothes.png");
    EXPECT_EQ(game()->getPlayerCharaInfo(1).clothes_id, 31);
    player.tap("//node_btn_camera//btn_camera").wait(1).picture("album_shared.png");
    EXPECT_EQ(imageSizeInPixels(readPlainFile(writablePath() + "screenshot.jpg").value()).value().height, 991);
    player.tap("//btn_close").wait(1).tap("//btn_present").wait(1).picture("album_presents.png");
    player.tap(110, 320).wait(1).picture("album_present.png");
    player.see("//Goal_popup_BG/Text_01", "赤いビー玉").tap("//btn_close").wait(1);
    player.tap(320, 320).wait(0.6);  // the second present is still to come
    EXPECT_EQ(find(runningScene(), "//Goal_popup_BG"), nullptr);
}

TEST_F(AlbumSceneTest, TheSameTabIsOpenAfterAVisitToTheNews) {
    open(SceneType::AlbumDetail, 1, CSAlbumScene02::Tab::Clothes);
    player.tap("//btn_phot").wait(0.6).tap("//btn_menu").wait(1).tap("//btn_notice").scene("AnnounceScene").wait(1);
    player.tap("//btn_Return").scene("AlbumDetailScene").wait(1).see("//btn_dustBOX");
}

TEST_F(AlbumSceneTest, TheWardrobeDressesThePartyOfTheBoardThatIsOpen) {
    constexpr int festival = 1, lands = 0;
    game()->addPlayerClothes({21}, /*isNew=*/true);
    events()->initPlayerEventCharaList();
    for (int board : {festival, lands}) {
        events()->enterBoard(board);
        EXPECT_EQ(sugoroku()->getSelectedClothesId(CharaType::First), 1);
        open(SceneType::AlbumDetail, 1, CSAlbumScene02::Tab::Clothes);
        player.tap(118, 800).wait(0.5);
        EXPECT_EQ(sugoroku()->getSelectedClothesId(CharaType::First), 21);
    }
}

TEST_F(AlbumSceneTest, ThePageOfAPartyMemberOpensTheListOfRewards) {
    game()->findPlayerChara(5)->trip_level = 10;
    open(SceneType::AlbumChara, 5);
    player.tap("//btn_reward").wait(1).see("//ground").picture("album_rewards.png");
}

TEST_F(AlbumSceneTest, TheOtherPhotosMoveUpWhenOneIsDeleted) {
    takePhotos(13);
    open(SceneType::AlbumDetail, 1, CSAlbumScene02::Tab::Photos);
    player.picture("album_photos.png")
        .tap("//btn_dustBOX")
        .wait(1)
        .picture("album_hint.png")
        .tap("//btn_decision")
        .wait(1);
    EXPECT_TRUE(game()->_playerEntity->is_finished_album_tutorial);
    player.tap(110, 320).wait(1).tap("//btn_R").wait(1.5);
    EXPECT_EQ(photoCount(), 12u);
    EXPECT_FALSE(fileExists(writablePath() + "1000000013.jpg"));
    EXPECT_EQ(need<PageView>(runningScene(), "//PageView")->count(), 1);
    player.tap("//btn_dustBOX").wait(0.6).tap(110, 320).wait(1).see("//btn_twitter");
}

TEST_F(AlbumSceneTest, DeletingTheLastPhotoOfAPageTurnsBackAndRemovesThePage) {
    takePhotos(13);
    game()->getAlbumSvc()->finishAlbumTutorial();
    open(SceneType::AlbumDetail, 1, CSAlbumScene02::Tab::Photos);
    player.tap("//btn_clothes").wait(0.6);
    EXPECT_FALSE(isVisible("//dot_node"));
    player.tap("//btn_phot").wait(0.6).tap("//btn_arrow").wait(1).tap("//btn_dustBOX").wait(0.6);
    player.tap(110, 320).wait(1).tap("//btn_R");
    for (int i = 0; i < 60 && photoCount() == 13; ++i) player.wait(0.02);
    player.wait(0.3).tap(320, 320).wait(1.5);  // has no effect while the page turns
    EXPECT_EQ(find(runningScene(), "//btn_R"), nullptr);
    EXPECT_EQ(need<PageView>(runningScene(), "//PageView")->count(), 1);
    player.tap(320, 320).see("//btn_R");
}

TEST_F(AlbumSceneTest, NoTwoPhotosOverlapAfterOneOfAnEarlierPageIsDeleted) {
    takePhotos(12 * 3 + 2);
    game()->getAlbumSvc()->finishAlbumTutorial();
    open(SceneType::AlbumDetail, 1, CSAlbumScene02::Tab::Photos);
    player.tap("//btn_dustBOX").wait(0.6).tap(110, 320).wait(1).tap("//btn_R").wait(1.5);
    constexpr float tolerance = 50;  // photos are a little tilted, which moves their corners
    std::set<std::pair<int, int>> positions;
    for (Node* photo : findAll(runningScene(), "IMG_phot")) {
        const Vec2 corner = photo->parent()->toWorld({});
        positions.emplace(std::lround(corner.x / tolerance), std::lround(corner.y / tolerance));
    }
    EXPECT_EQ(positions.size(), 12u * 3 + 1);
    player.tap("//node_btn_album_arrow_02//btn_arrow").wait(1).picture("album_closed_up.png");
}

TEST_F(AlbumSceneTest, ATabThatOpensWhileAPageIsTurningStartsAtItsFirstPage) {
    takePhotos(12 * 3);
    game()->getAlbumSvc()->finishAlbumTutorial();
    open(SceneType::AlbumDetail, 1, CSAlbumScene02::Tab::Photos);
    player.drag({500, 500}, {200, 500}, 0.1f).tap("//btn_present");
    for (int frame = 0; frame < 30; ++frame) {
        EXPECT_EQ(need<PageView>(runningScene(), "//PageView")->content()->position().x, 0);
        step(1 / 60.f);
    }
}

TEST_F(AlbumSceneTest, OnlyTheOpenPageAndItsNeighboursLoadTheirPhotos) {
    constexpr int photosOnPage = 12;
    takePhotos(photosOnPage * 9 + 1);
    game()->getAlbumSvc()->finishAlbumTutorial();
    open(SceneType::AlbumDetail, 1, CSAlbumScene02::Tab::Photos);
    auto countLoadedPhotos = [] {
        return std::ranges::count_if(findAll(runningScene(), "IMG_phot"),
                                     [](Node* photo) { return !photo->children().empty(); });
    };
    EXPECT_EQ(countLoadedPhotos(), 2 * photosOnPage);
    player.see("//dot_node", "1/10").tap("//node_btn_album_arrow_02//btn_arrow").wait(1);
    EXPECT_EQ(countLoadedPhotos(), 3 * photosOnPage);
    player.see("//dot_node", "2/10").picture("album_many.png");
}

// Photos load in the background. Meanwhile, the player may turn the page.
TEST_F(AlbumSceneTest, APhotoThatIsUnloadedWhileItLoadsDoesNotAppearLater) {
    takePhotos(2);
    RefPtr<CSAlbumListItem> item = make<CSAlbumListItem>();
    auto countPictures = [&] { return need(item, "//IMG_phot")->children().size(); };
    item->setPhotoImage("1000000001.jpg");
    item->setPhotoImage("");
    player.wait(0.1);
    EXPECT_EQ(countPictures(), 0u);
    item->setPhotoImage("1000000002.jpg");
    player.wait(0.1);
    EXPECT_EQ(countPictures(), 1u);
}

// ---- The AR camera ----

// The camera's view is written in Java, and gets a file for each pose.
TEST_F(AlbumSceneTest, TheCameraGetsAPictureOfEveryPoseOfTheChosenCharacters) {
    std::map<std::string, Bytes> files;
    setJavaStandIn("onCreateCamera", [&](const std::vector<JavaValue>&) {
        for (auto& file : filesIn(writablePath()))
            if (file.starts_with("chara")) files[file] = *readPlainFile(writablePath() + file);
        return JavaValue();
    });
    grantAllPermissions();
    game()->addPlayerClothes({11, 21, 31, 41}, /*isNew=*/true);
    open(SceneType::AR);
    tapNode(nodeInList("//ListView", "Clipping", 0)).scene("ARSelectScene").wait(1).picture("ar_real.png");
    tapNode(nodeInList("//ListView", "charaBG_off", 0));
    tapNode(nodeInList("//Goal_popup_BG", "Clipping", 0)).picture("ar_costumes.png").tap("//btn_chara").wait(1);
    player.tap("//btn_text_AR1").wait(0.6).picture("ar_small.png");
    for (std::size_t charaIndex : {0, 6}) {
        tapNode(nodeInList("//ListView", "charaBG_off", charaIndex));
        tapNode(nodeInList("//Goal_popup_BG", "Clipping", 0));
        if (charaIndex == 0) player.picture("ar_clothes.png");
        player.tap("//btn_chara").wait(1);
    }
    player.tap("//btn_Return").scene("ARScene").wait(1).picture("ar_places.png").tap("//btn_decision").wait(0.2);
    player.wait(6);

    std::vector<std::string> names;
    std::set<Bytes> differentPictures;
    for (auto& [name, file] : files) {
        names.push_back(name);
        differentPictures.insert(file);
    }
    ASSERT_THAT(names, ElementsAre("chara0_0.png", "chara0_1.png", "chara0_2.png", "chara1_0.png", "chara1_1.png",
                                   "chara1_2.png", "chara1_3.png", "chara2_0.png", "chara2_1.png"));
    EXPECT_EQ(differentPictures.size(), names.size());
    const Size size = *imageSizeInPixels(files["chara1_0.png"]);
    const Pixels pixels = *decodeImage(files["chara1_0.png"]);
    auto alphaAt = [&](std::size_t pixel) { return pixels[pixel * 4 + 3]; };
    const auto middle = static_cast<std::size_t>(size.height / 2 * size.width + size.width / 2);
    EXPECT_EQ(alphaAt(0), 0);
    EXPECT_EQ(alphaAt(middle), 255);

    NativeExt::CameraViewBridge::cbCameraView(0);
    player.wait(0.5);
    EXPECT_FALSE(fileExists(writablePath() + "chara0_0.png"));
    // The phone's camera has closed. So has the loading screen behind it, or it would keep this tap from the button.
    tapNode(nodeInList("//ListView", "Clipping", 3)).scene("ARSelectScene");
}

// There are six places for characters. If the others moved up at once after one was removed, the player's next tap
// could hit the wrong one.
TEST_F(AlbumSceneTest, AnEmptiedPlaceStaysEmptyUntilTheCameraIsAskedFor) {
    for (CharaType chara : {CharaType::First, CharaType::Second, CharaType::Third})
        arService()->addSelectInfo({chara, 0});
    auto takenPlaces = [] {
        std::string places;
        for (Node* button : findAll(runningScene(), "AR_btn_close")) places += button->isVisible() ? '1' : '0';
        return places;
    };
    answerPermissionRequest("requestCameraPermission", true);
    answerPermissionRequest("requestStoragePermission", false);
    open(SceneType::AR);
    tapNode(nodeInList("//ListView", "AR_btn_close", 1));
    EXPECT_EQ(takenPlaces(), "101000");
    player.tap("//btn_decision").wait(1).tap("//btn_ok").wait(1);
    EXPECT_EQ(takenPlaces(), "110000");

    // When the phone allows the game to use the camera and the storage, the game opens the camera. This fails here, as
    // the camera's view is written in Java, which the test does not have.
    grantAllPermissions();
    clearSystemRequests();
    player.tap("//btn_decision").wait(6);
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_EQ(systemRequests()[0].title, "カメラ起動失敗");
    player.see("//btn_Return");
}

TEST_F(AlbumSceneTest, ACharacterChosenForThePhotoIsKeptDuringAVisitToTheSettings) {
    open(SceneType::AR);
    tapNode(nodeInList("//ListView", "Clipping", 0)).scene("ARSelectScene").wait(1);
    auto choose = [this](std::size_t charaIndex) {
        tapNode(nodeInList("//ListView", "charaBG_off", charaIndex));
        tapNode(nodeInList("//Goal_popup_BG", "Clipping", 0)).tap("//btn_chara").wait(1);
    };
    choose(0);
    player.tap("//btn_menu").wait(1).tap("//btn_Config").scene("SettingScene").wait(1);
    player.tap("//btn_Return").scene("ARSelectScene").wait(1).tap("//btn_menu").wait(1);
    choose(1);
    EXPECT_EQ(arService()->getSelectInfoList()[1].type, ARImageDTO::Type::StoryChara);
}

TEST_F(AlbumSceneTest, NoButtonWorksWhileThePhoneAsksForPermissions) {
    auto leaveUnanswered = [](auto&) { return JavaValue(); };
    setJavaStandIn("requestCameraPermission", leaveUnanswered);
    arService()->addSelectInfo({CharaType::First, 1});
    open(SceneType::AR);
    player.tap("//btn_decision").wait(0.6).tap("//btn_Return").wait(0.6).tap("//AR_btn_close").wait(0.6);
    tapNode(nodeInList("//ListView", "Clipping", 1)).wait(2).scene("ARScene");
    EXPECT_TRUE(arService()->hasSelectInfo());

    open(SceneType::ARSelect, 1);
    tapNode(nodeInList("//ListView", "charaBG_off", 0));
    tapNode(nodeInList("//Goal_popup_BG", "Clipping", 0)).tap("//btn_shoot").wait(1).tap("//btn_Return").wait(0.6);
    tapNode(nodeInList("//ListView", "charaBG_off", 1)).wait(2).scene("ARSelectScene");
    EXPECT_EQ(find(runningScene(), "//btn_shoot"), nullptr);
}
