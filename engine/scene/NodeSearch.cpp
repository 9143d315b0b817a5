#include "engine/base/ClassName.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"
#include <map>
#include <regex>

namespace engine {

namespace {

Node* findFirstBelow(Node* root, std::string_view name) {
    for (auto& child : root->children()) {
        if (child->name() == name) return child.get();
        if (Node* descendant = findFirstBelow(child.get(), name)) return descendant;
    }
    return nullptr;
}

template <class Predicate> void collectBelow(Node* root, Predicate isWanted, std::vector<Node*>& nodes) {
    for (auto& child : root->children()) {
        if (isWanted(child->name())) nodes.push_back(child.get());
        collectBelow(child.get(), isWanted, nodes);
    }
}

}  // namespace

Node* findNode(Node* root, std::string_view path) {
    Node* node = root;
    while (node && !path.empty()) {
        // "header//btn_close" finds the button at any depth below the header, "header/btn_close" only as its child.
        const bool isAnywhereBelow = path.starts_with("//");
        if (isAnywhereBelow)
            path.remove_prefix(2);
        else if (path.starts_with('/'))
            path.remove_prefix(1);
        const std::string_view name = path.substr(0, path.find('/'));
        path.remove_prefix(name.size());
        node = isAnywhereBelow ? findFirstBelow(node, name) : node->child(std::string(name));
    }
    return node;
}

void logMissingNode(Node* root, std::string_view path, const char* typeName) {
    logError("There is no %s \"%.*s\" below \"%s\"", className(typeName).c_str(), static_cast<int>(path.size()),
             path.data(), root ? root->name().c_str() : "nothing");
}

std::vector<Node*> findAll(Node* root, std::string_view name) {
    std::vector<Node*> nodes;
    if (root) collectBelow(root, [name](const std::string& other) { return other == name; }, nodes);
    return nodes;
}

std::vector<Node*> findMatching(Node* root, const std::string& pattern) {
    static std::map<std::string, std::regex> compiled;  // compiling a pattern takes longer than most searches
    const std::regex& expression = compiled.try_emplace(pattern, pattern).first->second;
    std::vector<Node*> nodes;
    if (root) collectBelow(root, [&](const std::string& name) { return std::regex_match(name, expression); }, nodes);
    return nodes;
}

}  // namespace engine
