#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Module/UI/TransitionPW.h"
#include "SceneType.h"
#include <variant>
#include <vector>

// A screen, the transition that leads there, and the screen's parameters:
//     SceneStackInfo(SceneType::Shop, TransitionPW::Type::White, ShopScene::ListType::Items)
struct SceneStackInfo {
    using Parameter = std::variant<int, MakeOverItemDTO>;

    SceneStackInfo() = default;
    template <class... Parameters>
    explicit SceneStackInfo(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White,
                            const Parameters&... parameters)
        : type(type), transition(transition), parameters{parameter(parameters)...} {}

    SceneType type = SceneType::Logo;
    TransitionPW::Type transition = TransitionPW::Type::Cut;
    bool isMenuOpen = false;  // whether the global menu is open when the player comes back
    float scrolled = 0;       // the screen's list, in per cent
    std::vector<Parameter> parameters;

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
