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
    NodeFactory make;
};
template <class T> Node* makeNode() { return make<T>(); }

// Dark, since most windows are light.
constexpr Color defaultTextColor{79, 59, 78};
template <> Node* makeNode<Text>() { return make<Text>("", 24.f, defaultTextColor); }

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

// Finds out for which class of nodes a function sets an attribute (`Node`), and from which values (`Values`). It is a
// member function of the node, or a lambda whose first parameter is the node.
template <class Function> struct Setter : Setter<decltype(&Function::operator())> {};
template <class Result, class Target, class... Arguments> struct Setter<Result (Target::*)(Arguments...)> {
    using Node = Target;
    using Values = std::tuple<std::decay_t<Arguments>...>;
};
template <class Lambda, class Target, class... Arguments> struct Setter<void (Lambda::*)(Target&, Arguments...) const> {
    using Node = Target;
    using Values = std::tuple<std::decay_t<Arguments>...>;
};

struct Attribute {
    std::string_view name;
    std::function<bool(const Node&)> fits;                // whether the node's class has this attribute
    std::function<Setting(std::string_view value)> read;  // empty for an invalid value

    template <class Function>
    Attribute(std::string_view name, Function set)
        : name(name),
          fits([](const Node& node) { return dynamic_cast<const typename Setter<Function>::Node*>(&node); }),
          read([set](std::string_view text) -> Setting {
              typename Setter<Function>::Values values;
              if (!readAll(text, values)) return {};
              return [set, values](Node& node) {
                  auto* target = dynamic_cast<typename Setter<Function>::Node*>(&node);
                  if (target) std::apply([&](auto&... value) { std::invoke(set, *target, value...); }, values);
              };
          }) {}
};

// What the attribute "color" in a layout file means for each kind of node.
void setColorOf(Node& node, Color color) {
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

// Set in this order: a sprite's picture changes its size, for example, so "size" comes after "image". Of entries with
// the same name, the first one that fits the node's class counts.
const Attribute attributes[] = {
    {"name", &Node::setName},
    {"image", [](Sprite& node, const std::string& picture) { node.setPicture(picture); }},
    {"image", &Panel::setBackgroundPicture},
    {"corners", &Panel::setCornerSize},
    {"image", &Button::setPictures},
    {"image", &CheckBox::setPictures},
    {"image", &LoadingBar::setFillPicture},
    {"image", &Slider::setPictures},
    {"file", &Particles::load},

    {"face", &Text::setFont},
    {"face", &BitmapText::setFont},
    {"font", &Text::setFontSize},
    {"face", &TextField::setFont},
    {"font", &TextField::setFontSize},
    {"align", [](Text& node, AlignX x, std::optional<AlignY> y) { node.setAlignment(x, y.value_or(AlignY::Top)); }},
    {"area", &Text::setBoxSize},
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
    {"color", [](Node& node, Color color) { setColorOf(node, color); }},
    {"gradient", &Panel::setGradient},
    {"visible", &Node::setVisible},
    {"z", &Node::setZ},
    {"tag", &Node::setTag},

    {"clip", &Panel::setClipping},
    {"axis", &ScrollView::setAxis},
    {"inner", &ScrollView::setInnerSize},
    {"bounce", &ScrollView::setBouncing},
    {"margin", &ListView::setSpacing},
    {"percent", &LoadingBar::setPercent},
    {"percent", &Slider::setPercent},
    {"selected", &CheckBox::setSelected},

    {"touch", &Widget::setTouchEnabled},
    {"swallow", &Widget::setSwallowingTouches},
    {"enabled", &Widget::setEnabled},
    {"bright", &Widget::setBright},
};

// LayoutElement.cpp and LayoutFile.cpp read these attributes.
constexpr std::string_view fileAttributes[] = {"like", "layout", "sheets", "origin"};

// ---- Attributes that animations interpolate ----

using Numbers = InterpolatedAttribute::Numbers;

template <int count> bool readNumbers(std::string_view& text, Numbers& to) {
    return std::all_of(to.begin(), to.begin() + count, [&](float& number) { return readNext(text, number); });
}

bool readScale(std::string_view& text, Numbers& to) {
    std::optional<float> y;
    if (!readNext(text, to[0]) || !readNext(text, y)) return false;
    to[1] = y.value_or(to[0]);
    return true;
}

bool readColor(std::string_view& text, Numbers& to) {
    Color color;
    if (!readNext(text, color)) return false;
    to = {color.r / 255.f, color.g / 255.f, color.b / 255.f, color.a / 255.f};
    return true;
}

constexpr InterpolatedAttribute interpolated[] = {
    {"at", readNumbers<2>, [](Node& node, const Numbers& to) { node.setPosition({to[0], to[1]}); }},
    {"x", readNumbers<1>, [](Node& node, const Numbers& to) { node.setX(to[0]); }},
    {"y", readNumbers<1>, [](Node& node, const Numbers& to) { node.setY(to[0]); }},
    {"scale", readScale, [](Node& node, const Numbers& to) { node.setScale(to[0], to[1]); }},
    {"scalex", readNumbers<1>, [](Node& node, const Numbers& to) { node.setScale(to[0], node.scaleY()); }},
    {"scaley", readNumbers<1>, [](Node& node, const Numbers& to) { node.setScale(node.scaleX(), to[0]); }},
    {"rotation", readNumbers<1>, [](Node& node, const Numbers& to) { node.setRotation(to[0]); }},
    {"opacity", readNumbers<1>, [](Node& node, const Numbers& to) { node.setOpacity(static_cast<int>(to[0] + 0.5f)); }},
    {"color", readColor,
     [](Node& node, const Numbers& to) { setColorOf(node, Color::fromFloats(to[0], to[1], to[2], to[3])); }},
};

template <class Entry, std::size_t count> const Entry* findIn(const Entry (&table)[count], std::string_view name) {
    auto entry = std::ranges::find(table, name, &Entry::name);
    return entry == std::end(table) ? nullptr : entry;
}

}  // namespace

NodeFactory findNodeFactory(std::string_view elementName) {
    const Kind* kind = findIn(kinds, elementName);
    return kind ? kind->make : nullptr;
}

const InterpolatedAttribute* findInterpolated(std::string_view attribute) { return findIn(interpolated, attribute); }

static const Attribute* findAttribute(const Node& sample, std::string_view name) {
    for (const Attribute& attribute : attributes)
        if (attribute.name == name && attribute.fits(sample)) return &attribute;
    return nullptr;
}

// Makes a node only to find out which attributes its class has. The node is deleted after this frame.
static const Node& makeSample(std::string_view elementName) { return *findNodeFactory(elementName)(); }

Setting readSetting(std::string_view elementName, std::string_view name, std::string_view value) {
    const Attribute* attribute = findAttribute(makeSample(elementName), name);
    return attribute ? attribute->read(value) : Setting();
}

static void reportUnknownAttributes(const LayoutElement& element, const Node& sample) {
    for (auto& [name, value] : element.attributes) {
        const bool isKnown = findAttribute(sample, name) || std::ranges::count(fileAttributes, name) > 0;
        if (!isKnown)
            logError("%s: a %s has no \"%s\"", element.location.c_str(), element.elementName.c_str(), name.c_str());
    }
}

// Reads a node's attributes, such as its picture and size.
std::vector<Setting> readSettings(const LayoutElement& element) {
    const Node& sample = makeSample(element.elementName);  // its class tells which attributes the element can have
    std::vector<Setting> settings;
    for (const Attribute& attribute : attributes) {  // in the order in which they must be set
        if (!element.has(attribute.name)) continue;
        // The table has several entries with the same name, such as "image" for buttons and for sliders. This loop
        // comes to all of them, but only the one that findAttribute() returns is meant for this kind of node.
        const Attribute* usedEntry = findAttribute(sample, attribute.name);
        if (&attribute != usedEntry) continue;
        const std::string& value = element[attribute.name];
        if (Setting setting = attribute.read(value))
            settings.push_back(std::move(setting));
        else
            logError("%s: \"%s\" is no value for %s", element.location.c_str(), value.c_str(), attribute.name.data());
    }
    reportUnknownAttributes(element, sample);
    return settings;
}

}  // namespace engine
