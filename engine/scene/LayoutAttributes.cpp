#include "engine/scene/LayoutAttributes.h"
#include "engine/base/Log.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/LayoutElement.h"
#include "engine/scene/LayoutValues.h"
#include "engine/ui/Button.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include <algorithm>

namespace engine {

namespace {

// ---- Elements ----

struct Kind {
    std::string_view name;
    Node* (*make)();
};
template <class T> Node* makeNode() { return make<T>(); }

// A text that names no colour is dark, since most windows are light.
constexpr Color usualTextColor{79, 59, 78};
template <> Node* makeNode<Text>() { return make<Text>("", 24.f, usualTextColor); }

constexpr Kind kinds[] = {
    {"layout", makeNode<Node>},         {"use", makeNode<Node>},
    {"node", makeNode<Node>},           {"sprite", makeNode<Sprite>},
    {"panel", makeNode<Panel>},         {"button", makeNode<Button>},
    {"text", makeNode<Text>},           {"bitmaptext", makeNode<BitmapText>},
    {"field", makeNode<TextField>},     {"check", makeNode<CheckBox>},
    {"bar", makeNode<LoadingBar>},      {"slider", makeNode<Slider>},
    {"scroll", makeNode<ScrollView>},   {"list", makeNode<ListView>},
    {"pages", makeNode<PageView>},      {"table", makeNode<TableView>},
    {"particles", makeNode<Particles>},
};

// ---- Attributes ----

// Deduces from a setter the node class that it applies to and the types of its values.
template <class Function> struct Setter : Setter<decltype(&Function::operator())> {};
template <class Result, class Target, class... Values> struct Setter<Result (Target::*)(Values...)> {
    using Node = Target;
    using Written = std::tuple<std::decay_t<Values>...>;
};
template <class Lambda, class Target, class... Values> struct Setter<void (Lambda::*)(Target&, Values...) const> {
    using Node = Target;
    using Written = std::tuple<std::decay_t<Values>...>;
};

struct Attribute {
    std::string_view name;
    std::function<bool(const Node&)> fits;
    std::function<Setting(std::string_view value)> read;

    template <class Function>
    Attribute(std::string_view name, Function set)
        : name(name),
          fits([](const Node& node) { return dynamic_cast<const typename Setter<Function>::Node*>(&node); }),
          read([set](std::string_view text) -> Setting {
              typename Setter<Function>::Written values;
              if (!takeAll(text, values)) return {};
              return [set, values](Node& node) {
                  auto* target = dynamic_cast<typename Setter<Function>::Node*>(&node);
                  if (target) std::apply([&](auto&... value) { std::invoke(set, *target, value...); }, values);
              };
          }) {}
};

// Sets the text colour of a Text or TextField, the background of a Panel, and the tint of any other node.
void paint(Node& node, Color color) {
    if (auto* text = dynamic_cast<Text*>(&node))
        text->setTextColor(color);
    else if (auto* field = dynamic_cast<TextField*>(&node))
        field->setTextColor(color);
    else if (auto* panel = dynamic_cast<Panel*>(&node))
        panel->setBackground(color);
    else
        node.setColor(color);
}

constexpr Color placeholderColor{128, 128, 128, 255};

// Every attribute that a layout can set, in the order of application: sizes after the pictures that imply one, texts
// after their style. Of several entries with one name, the first that fits the node is used.
const Attribute attributes[] = {
    {"name", &Node::setName},
    {"image", [](Sprite& node, const std::string& picture) { node.setPicture(picture); }},
    {"image", &Panel::setBackgroundPicture},
    {"corners", &Panel::setCorners},
    {"image", &Button::setPictures},
    {"image", &CheckBox::setPictures},
    {"image", &LoadingBar::setPicture},
    {"image", &Slider::setPictures},
    {"file", &Particles::load},

    {"face", &Text::setFont},
    {"face", &BitmapText::setFont},
    {"font", &Text::setFontSize},
    {"face", &TextField::setFont},
    {"font", &TextField::setFontSize},
    {"align", [](Text& node, AlignX x, std::optional<AlignY> y) { node.setAlignment(x, y.value_or(AlignY::Top)); }},
    {"area", &Text::setArea},
    {"outline", &Text::setOutline},
    {"shadow", [](Text& node, Color color, Vec2 offset,
                  std::optional<int> blur) { node.setShadow(Text::Shadow{color, offset, blur.value_or(0)}); }},
    {"text", &Text::setText},
    {"text", &BitmapText::setText},
    {"text", &TextField::setText},
    {"placeholder", [](TextField& node, const std::string& text) { node.setPlaceholder(text, placeholderColor); }},
    {"limit", &TextField::setMaxLength},

    {"size", &Node::setSize},
    {"anchor", &Node::setAnchor},
    {"at", &Node::setPosition},
    {"scale", [](Node& node, float x, std::optional<float> y) { node.setScale(x, y.value_or(x)); }},
    {"rotation", &Node::setRotation},
    {"opacity", &Node::setOpacity},
    {"color", [](Node& node, Color color) { paint(node, color); }},
    {"gradient", &Panel::setGradient},
    {"visible", &Node::setVisible},
    {"z", &Node::setZ},
    {"tag", &Node::setTag},

    {"clip", &Panel::setClipping},
    {"axis", &ScrollView::setAxis},
    {"inner", &ScrollView::setInnerSize},
    {"bounce", &ScrollView::setBouncing},
    {"margin", &ListView::setMargin},
    {"percent", &LoadingBar::setPercent},
    {"percent", &Slider::setPercent},
    {"selected", &CheckBox::setSelected},

    {"touch", &Widget::setTouchEnabled},
    {"swallow", &Widget::setSwallowingTouches},
    {"enabled", &Widget::setEnabled},
    {"bright", &Widget::setBright},
};

// Attributes that LayoutElement.cpp and LayoutFile.cpp handle.
constexpr std::string_view joints[] = {"like", "layout", "sheets", "origin"};

// ---- What animations move ----

using Numbers = Glide::Numbers;

template <int count> bool readNumbers(std::string_view& text, Numbers& to) {
    return std::all_of(to.begin(), to.begin() + count, [&](float& number) { return take(text, number); });
}

bool readScale(std::string_view& text, Numbers& to) {
    std::optional<float> y;
    if (!take(text, to[0]) || !take(text, y)) return false;
    to[1] = y.value_or(to[0]);
    return true;
}

bool readColor(std::string_view& text, Numbers& to) {
    Color color;
    if (!take(text, color)) return false;
    to = {color.r / 255.f, color.g / 255.f, color.b / 255.f, color.a / 255.f};
    return true;
}

constexpr Glide glides[] = {
    {"at", readNumbers<2>, [](Node& node, const Numbers& to) { node.setPosition({to[0], to[1]}); }},
    {"x", readNumbers<1>, [](Node& node, const Numbers& to) { node.setX(to[0]); }},
    {"y", readNumbers<1>, [](Node& node, const Numbers& to) { node.setY(to[0]); }},
    {"scale", readScale, [](Node& node, const Numbers& to) { node.setScale(to[0], to[1]); }},
    {"scalex", readNumbers<1>, [](Node& node, const Numbers& to) { node.setScale(to[0], node.scaleY()); }},
    {"scaley", readNumbers<1>, [](Node& node, const Numbers& to) { node.setScale(node.scaleX(), to[0]); }},
    {"rotation", readNumbers<1>, [](Node& node, const Numbers& to) { node.setRotation(to[0]); }},
    {"opacity", readNumbers<1>, [](Node& node, const Numbers& to) { node.setOpacity(static_cast<int>(to[0] + 0.5f)); }},
    {"color", readColor,
     [](Node& node, const Numbers& to) { paint(node, Color::fromFloats(to[0], to[1], to[2], to[3])); }},
};

template <class Entry, std::size_t count> const Entry* findIn(const Entry (&table)[count], std::string_view name) {
    auto entry = std::find_if(std::begin(table), std::end(table), [name](auto& one) { return one.name == name; });
    return entry == std::end(table) ? nullptr : entry;
}

}  // namespace

Node* (*findLayoutKind(std::string_view name))() {
    const Kind* kind = findIn(kinds, name);
    return kind ? kind->make : nullptr;
}

const Glide* findGlide(std::string_view attribute) { return findIn(glides, attribute); }

Setting readSetting(const Node& sample, std::string_view name, std::string_view value) {
    for (auto& attribute : attributes)
        if (attribute.name == name && attribute.fits(sample)) return attribute.read(value);
    return {};
}

std::vector<Setting> readSettings(const LayoutElement& element, const Node& sample) {
    std::vector<Setting> settings;
    std::vector<std::string_view> known(std::begin(joints), std::end(joints));
    auto isKnown = [&known](std::string_view name) {
        return std::find(known.begin(), known.end(), name) != known.end();
    };
    for (auto& attribute : attributes) {
        if (!element.has(attribute.name) || isKnown(attribute.name) || !attribute.fits(sample)) continue;
        known.push_back(attribute.name);
        const std::string& value = element[attribute.name];
        if (Setting setting = attribute.read(value))
            settings.push_back(std::move(setting));
        else
            logError("%s: \"%s\" is no value for %s", element.place.c_str(), value.c_str(), attribute.name.data());
    }
    for (auto& [name, value] : element.attributes)
        if (!isKnown(name))
            logError("%s: a %s has no \"%s\"", element.place.c_str(), element.kind.c_str(), name.c_str());
    return settings;
}

}  // namespace engine
