#include "engine/scene/LayoutFile.h"
#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/scene/LayoutElement.h"
#include "engine/scene/LayoutValues.h"
#include <map>

namespace engine {

namespace {

constexpr int mostNodes = 10000, deepest = 100;

Vec2 readOrigin(const LayoutElement& element) {
    std::tuple<Vec2> origin;
    if (!takeAll(element["origin"], origin))
        logError("%s: \"%s\" is no value for origin", element.place.c_str(), element["origin"].c_str());
    return std::get<0>(origin);
}

void plan(LayoutFile& file, NodePlan& node, const LayoutElement& element, int depth = 0) {
    node.make = findLayoutKind(element.kind);
    Node* sample = node.make();
    node.settings = readSettings(element, *sample);
    if (element.has("origin")) node.origin = readOrigin(element);
    ++file.nodes;
    if (element.has("layout")) node.layout = layoutFile(element["layout"], element.place);
    if (node.layout) file.nodes += node.layout->nodes;

    for (auto& child : element.children) {
        if (child.isAnimation() && depth == 0) continue;
        if (!findLayoutKind(child.kind))
            logError("%s: there is no element <%s>", child.place.c_str(), child.kind.c_str());
        else if (depth == deepest || file.nodes >= mostNodes)
            return logError("%s: the layout is too large", child.place.c_str());
        else
            plan(file, node.children.emplace_back(), child, depth + 1);
    }
}

struct Entry {
    std::shared_ptr<const LayoutFile> file;
    bool isBeingRead = true;
};
std::map<std::string, Entry>& entries = *new std::map<std::string, Entry>;

std::shared_ptr<const LayoutFile> read(const std::string& name, const LayoutElement& root) {
    if (root.kind != "layout") {
        logError("%s: a file begins with <layout>, not <%s>", root.place.c_str(), root.kind.c_str());
        return nullptr;
    }
    for (std::string_view sheets = root["sheets"], sheet; take(sheets, sheet);) loadSpriteSheet(std::string(sheet));
    auto file = std::make_shared<LayoutFile>();
    file->name = name;
    plan(*file, file->root, root);
    file->animations = readAnimations(root);
    return file;
}

}  // namespace

std::shared_ptr<const LayoutFile> layoutFile(const std::string& file, const std::string& asker) {
    auto [place, isNew] = entries.try_emplace(file);
    Entry& entry = place->second;
    if (isNew) {
        if (auto root = readLayoutElement(file, asker)) entry.file = read(file, *root);
        entry.isBeingRead = false;
    } else if (entry.isBeingRead) {
        logError("%s: \"%s\" stands in itself", asker.c_str(), file.c_str());
    }
    return entry.file;
}

void forgetLayoutFiles() { entries.clear(); }

}  // namespace engine
