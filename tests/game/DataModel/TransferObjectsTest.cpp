#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Room/RoomDTO.h"
#include "DataModel/Story/QuizeStoryDetailEntity.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

TEST(TransferObjectsTest, FurnitureNumbersItsFrontSeatsFrom1AndItsBackSeatsFrom10) {
    FurnitureEntity sofa;
    sofa.pos_count_f = 3;
    sofa.pos_count_b = 2;
    EXPECT_THAT(FurnitureDTO(sofa).frontPositions, ElementsAre(1, 2, 3));
    EXPECT_THAT(FurnitureDTO(sofa).backPositions, ElementsAre(10, 11));
    EXPECT_TRUE(FurnitureDTO(sofa).isNew);
}

TEST(TransferObjectsTest, ItemsAreComparedByTypeAndIdWhateverThePlayerOwns) {
    FurnitureDTO sofa;
    sofa.id = 4;
    FurnitureDTO used = sofa;
    used.isNew = false;
    used.ownedCount = used.inUseCount = 1;
    BgEntity bg;
    bg.id = 4;
    bg.rarity = 2;
    EXPECT_TRUE(MakeOverItemDTO(sofa).isTarget(MakeOverItemDTO(used)));
    EXPECT_FALSE(MakeOverItemDTO(sofa).isTarget(MakeOverItemDTO(bg)));
    EXPECT_EQ(MakeOverItemDTO(bg).getRarity(), 2);

    EXPECT_TRUE(MakeOverItemDTO(used).isPurchased && MakeOverItemDTO(used).isInUse);
    PlayerPosterEntity owned;
    owned.isPurchased = true;
    MakeOverItemDTO poster{PosterEntity()};
    EXPECT_TRUE(poster.isNew);
    poster.setOwned(owned);
    EXPECT_TRUE(poster.isPurchased && !poster.isNew);
}

TEST(TransferObjectsTest, ARoomShowsTheNameThatThePlayerGaveIt) {
    RoomEntity attic;
    attic.name = "Attic";
    RoomDTO room(attic);
    EXPECT_EQ(room.bgId, 1);
    EXPECT_EQ(room.roomName, "Attic");
    EXPECT_FALSE(room.isPurchased);

    PlayerRoomEntity owned;
    owned.bg_id = 5;
    room.setOwned(owned);
    EXPECT_EQ(room.roomName, "Attic");
    owned.name = "Mine";
    room.setOwned(owned);
    EXPECT_EQ(room.roomName, "Mine");
    EXPECT_EQ(room.bgId, 5);
    EXPECT_TRUE(room.isPurchased && room.isUnlocked);
}

TEST(TransferObjectsTest, AQuizCopiesThePhraseOfASharedLineButNotItsSpeaker) {
    CommonMonologueEntity line;
    line.phrase = "abc";
    line.mob_chara_id = "7";
    const QuizeStoryDetailEntity quiz(line);
    EXPECT_EQ(quiz.phrase, "abc");
    EXPECT_EQ(quiz.mob_chara_id, "");
    EXPECT_EQ(quiz.type, -1);
}
