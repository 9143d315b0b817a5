#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/TransitionPW.h"
#include <variant>
#include <vector>

// Every screen of the game. The numbers are used in the master data and in action logs, so they must not change.
enum class SceneType {
    None = 0,
    Initial = 1,
    Title = 2,
    LoginBonus = 3,
    Logo = 4,
    Sugoroku = 5,
    Room = 6,
    RoomSelect = 7,
    Shop = 8,
    Gacha = 9,
    FurnitureList = 10,
    CharaSelect = 11,
    Roulette = 12,
    Story = 13,
    StoryList = 14,
    Quize = 15,
    Omikuji = 16,
    MapDetailed = 17,
    Album = 18,
    AlbumChara = 19,
    AlbumDetail = 20,
    Announce = 21,
    EventSugoroku = 22,
    EventInfo = 23,
    EventMaintenance = 24,
    Casino = 25,
    Slot = 26,
    Exchange = 27,
    AR = 28,
    ARSelect = 29,
    DungeonDiceBattle = 30,
    DungeonSugoroku = 31,
    DungeonMapDetailed = 32,
    TutorialTitle = 33,
    TutorialRoulette = 34,
    TutorialCharaSelect = 35,
    TutorialSugoroku = 36,
    TutorialRoom = 37,
    TutorialShop = 38,
    TutorialStory = 39,
    TutorialMapDetailed = 40,
    Setting = 42,
    DataMigration = 43,
    DebugMenu = 44
};

// A navigation entry: a screen, the transition that leads to it, and the screen's parameters.
//   SceneStackInfo(SceneType::Shop, TransitionPW::Type::White, ShopScene::ListType::Items)
struct SceneStackInfo {
    using Parameter = std::variant<int, MakeOverItemDTO, GachaBaseEntity>;

    SceneStackInfo() = default;
    template <class... Parameters>
    explicit SceneStackInfo(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White,
                            const Parameters&... parameters)
        : type(type), transition(transition), parameters{parameter(parameters)...} {}

    SceneType type = SceneType::Logo;
    TransitionPW::Type transition = TransitionPW::Type::Cut;
    bool isMenuOpen = false;  // the screen was left through the global menu, and reopens it on return
    std::vector<Parameter> parameters;

    // The parameter at `index`, or T{} when it is missing or has another type.
    template <class T = int> T get(std::size_t index) const {
        if constexpr (std::is_enum_v<T>)
            return static_cast<T>(get<int>(index));
        else if (index < parameters.size() && std::holds_alternative<T>(parameters[index]))
            return std::get<T>(parameters[index]);
        else
            return T{};
    }

private:
    template <class T> static Parameter parameter(const T& value) {
        if constexpr (std::is_enum_v<T>)
            return static_cast<int>(value);
        else
            return value;
    }
};
