#include "engine/scene/LayoutElement.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include <algorithm>
#include <deque>
#include <map>
#include <pugixml.hpp>
#include <ranges>

namespace engine {

namespace {

constexpr int maxElements = 5000;  // of a layout, with those that it inherits

int countElements(const LayoutElement& element) {
    int count = 1;
    for (auto& child : element.children) count += countElements(child);
    return count;
}

void inherit(LayoutElement& element, const LayoutElement& base);

// A node and an animation with the same name both stay.
bool replaces(const LayoutElement& child, const LayoutElement& inherited) {
    const std::string& name = child["name"];
    return !name.empty() && name == inherited["name"] && child.isAnimation() == inherited.isAnimation();
}

// In a layout file, an element can start as a copy of another one, and then name only what is different. `inherited`
// has the children of this copy. `child` is one that the element names itself: it takes the place of an inherited one
// with the same name, or is added as a new one.
void addToInherited(std::vector<LayoutElement>& inherited, LayoutElement child) {
    auto old = std::ranges::find_if(inherited, [&](const LayoutElement& other) { return replaces(child, other); });
    if (old == inherited.end()) {
        inherited.push_back(std::move(child));
        return;
    }
    // If a button takes the place of a button, it gets from the old one all that it does not name itself, such as the
    // picture. A text in place of a button gets nothing from it.
    const bool areSameKindOfNode = !child.isAnimation() && child.elementName == old->elementName;
    if (areSameKindOfNode) inherit(child, *old);
    *old = std::move(child);
}

// In a layout file, an element can start as a copy of another one, `base`, and only say what is different. Children
// with the same name are joined in the same way.
void inherit(LayoutElement& element, const LayoutElement& base) {
    // The element may show its own pictures and those of `base`.
    if (element.has("sheets")) element.attributes["sheets"] += " " + base["sheets"];
    element.attributes.insert(base.attributes.begin(), base.attributes.end());  // keeps the element's own values
    // The children of `base` come first; new ones follow.
    std::vector<LayoutElement> children = base.children;
    for (LayoutElement& child : element.children) addToInherited(children, std::move(child));
    element.children = std::move(children);
}

class Reader {
public:
    std::shared_ptr<const LayoutElement> read(const std::string& file, const std::string& referrer) {
        const auto [entry, isNew] = _files.try_emplace(file);
        File& source = entry->second;
        if (!isNew && source.isBeingRead) {
            logError("%s: \"%s\" starts from itself", referrer.c_str(), file.c_str());
            return nullptr;
        }
        if (!isNew) return source.root;

        source.name = file;
        if (auto text = readText(file)) {
            source.text = std::move(*text);
            parse(source);
        } else {
            logError("%s: there is no layout \"%s\"", referrer.c_str(), file.c_str());
        }
        source.isBeingRead = false;
        return source.root;
    }

private:
    struct File {
        std::string name, text;
        std::shared_ptr<LayoutElement> root;
        bool isBeingRead = true;

        std::string location(std::ptrdiff_t offset) const {
            const auto linesBefore = std::count(text.begin(), text.begin() + offset, '\n');
            return name + ":" + std::to_string(linesBefore + 1);
        }
    };

    void parse(File& file) {
        pugi::xml_document document;
        auto result =
            document.load_buffer(file.text.data(), file.text.size(), pugi::parse_default, pugi::encoding_utf8);
        if (!result) {
            logError("%s: %s", file.location(result.offset).c_str(), result.description());
            return;
        }
        file.root = std::make_shared<LayoutElement>();
        readElement(document.document_element(), file, *file.root);
    }

    void readElement(pugi::xml_node xml, const File& file, LayoutElement& element) {
        element.elementName = xml.name();
        element.location = file.location(xml.offset_debug());
        for (auto attribute : xml.attributes()) element.attributes.emplace(attribute.name(), attribute.value());
        for (auto child : xml.children())
            if (child.type() == pugi::node_element && reserveElements(1, element))
                readElement(child, file, element.children.emplace_back());
        if (element.has("like")) inheritFrom(element["like"], file, element);
    }

    // `source` is the value of "like": "FILE.csb", "FILE.csb/NODE", or the name of an earlier node in this file.
    void inheritFrom(const std::string& source, const File& file, LayoutElement& element) {
        constexpr std::string_view extension = ".csb";
        std::shared_ptr<const LayoutElement> root = file.root;
        std::string_view node = source;
        const std::size_t dot = source.find(extension);
        if (dot != std::string::npos) {
            const std::string otherFile = source.substr(0, dot + extension.size());
            root = read(otherFile, element.location);
            node.remove_prefix(std::min(otherFile.size() + 1, node.size()));
        }
        if (!root) return;
        const LayoutElement* base = node.empty() ? root.get() : findBase(*root, node, element);
        if (!base)
            logError("%s: there is no node \"%s\" to start from", element.location.c_str(), source.c_str());
        else if (reserveElements(countElements(*base), element))
            inherit(element, LayoutElement(*base));  // a copy, since `base` may contain `element`
    }

    static const LayoutElement* findBase(const LayoutElement& root, std::string_view node, const LayoutElement& heir) {
        auto path = findPathTo(root, node);
        return path.empty() || path.back() == &heir ? nullptr : path.back();
    }

    // False if there are too many: layouts that inherit from each other can grow without end.
    bool reserveElements(int count, const LayoutElement& parent) {
        if (count <= _elementsLeft) {
            _elementsLeft -= count;
            return true;
        }
        if (!_isTooLarge) logError("%s: the layout has more than %d elements", parent.location.c_str(), maxElements);
        _isTooLarge = true;
        _elementsLeft = 0;
        return false;
    }

    std::map<std::string, File> _files;
    int _elementsLeft = maxElements;
    bool _isTooLarge = false;
};

// From the root to an element, without the root.
using Path = std::vector<const LayoutElement*>;

// `names` is such as "NODE" or "PARENT/NODE".
bool endsIn(const Path& path, std::string_view names) {
    for (const LayoutElement* element : path | std::views::reverse) {
        const std::size_t slash = names.rfind('/');
        const bool isParentNamed = slash != names.npos;
        const std::string_view lastName = isParentNamed ? names.substr(slash + 1) : names;
        if ((*element)["name"] != lastName) return false;
        if (!isParentNamed) return true;
        names = names.substr(0, slash);  // now ends in the parent's name
    }
    return false;  // `names` has more names than `path` has elements
}

}  // namespace

const std::string& LayoutElement::operator[](std::string_view attribute) const {
    static const std::string absent;
    auto entry = attributes.find(attribute);
    return entry == attributes.end() ? absent : entry->second;
}

std::shared_ptr<const LayoutElement> readLayoutElement(const std::string& file, const std::string& referrer) {
    return Reader().read(file, referrer);
}

// Several elements may have the same name. This searches level by level, and so finds the one nearest to the root.
Path findPathTo(const LayoutElement& root, std::string_view name) {
    std::deque<Path> queue;
    const Path pathToRoot;  // empty, as paths are without the root
    queue.push_back(pathToRoot);
    while (!queue.empty()) {
        const Path parentPath = std::move(queue.front());
        queue.pop_front();
        const LayoutElement& parent = parentPath.empty() ? root : *parentPath.back();
        for (const LayoutElement& child : parent.children) {
            if (child.isAnimation()) continue;  // it may have the same name as a node
            Path path = parentPath;
            path.push_back(&child);
            if (endsIn(path, name)) return path;  // the name may be "NODE" or "PARENT/NODE"
            queue.push_back(std::move(path));
        }
    }
    return {};
}

}  // namespace engine
