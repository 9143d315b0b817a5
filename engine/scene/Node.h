#pragma once
#include "engine/base/Events.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <climits>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

class Action;
class Canvas;
class Material;
struct TouchListener;

inline constexpr int topmost = INT_MAX;  // the z of overlays

// Everything on the screen is a tree of nodes. A node has a position in its parent and draws itself, then its children.
// Its actions and timers run while it is in the running scene.
class Node : public Ref {
public:
    Node();
    ~Node() override;

    // ---- Place and look ----
    Vec2 position() const { return _position; }
    virtual void setPosition(Vec2 position);
    void setX(float x) { setPosition({x, _position.y}); }
    void setY(float y) { setPosition({_position.x, y}); }
    float rotation() const { return _rotation; }
    void setRotation(float degrees);
    float scale() const { return _scaleX; }
    float scaleX() const { return _scaleX; }
    float scaleY() const { return _scaleY; }
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);  // a negative scale mirrors
    Vec2 anchor() const { return _anchor; }
    void setAnchor(Vec2 anchor);  // 0 to 1 of the content size
    Size size() const { return _size; }
    virtual void setSize(Size size);
    bool isVisible() const { return _visible; }
    void setVisible(bool visible) { _visible = visible; }
    int opacity() const { return _opacity; }
    virtual void setOpacity(int opacity);  // 0 to 255; a node at 0 still takes touches
    // Whether an action or animation ended with opacity 0. The node then counts as hidden until its opacity is set
    // again.
    bool isFadedOut() const { return _fadedOut; }
    void setFadedOut();
    Color color() const { return _color; }
    virtual void setColor(Color color);  // the alpha is ignored; see setOpacity()
    // Whether opacity and colour also apply to the children. On for nodes from a layout, off for nodes made in code.
    bool isCascading() const { return _cascading; }
    void setCascading(bool cascading) { _cascading = cascading; }
    Material* material() const { return _material; }
    void setMaterial(Material* material);  // null: the default shader

    // The node's bounds in its parent's space, with scale, rotation and anchor applied.
    Rect boundingBox() const;
    const Transform& toParent() const;
    Transform toWorld() const;
    Vec2 toWorld(Vec2 point) const { return toWorld().apply(point); }
    Vec2 fromWorld(Vec2 point) const { return toWorld().inverse().apply(point); }

    // ---- Identification ----
    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }
    int tag() const { return _tag; }
    void setTag(int tag) { _tag = tag; }

    // ---- Tree ----
    // Children are drawn by ascending z; those with equal z in the order in which they were added.
    int z() const { return _z; }
    void setZ(int z);
    Node* parent() const { return _parent; }
    const std::vector<RefPtr<Node>>& children() const;  // in drawing order
    void addChild(Node* child) { addChild(child, child->z(), child->name()); }
    void addChild(Node* child, int z) { addChild(child, z, child->name()); }
    void addChild(Node* child, int z, const std::string& name) { attach(child, z, name); }
    // `cleanUp` stops the actions and timers of the whole subtree. Pass false to move a node to another parent.
    void removeChild(Node* child, bool cleanUp = true) { detach(child, cleanUp); }
    void removeChild(const std::string& name, bool cleanUp = true) { detach(child(name), cleanUp); }
    void removeAllChildren(bool cleanUp = true);
    void removeFromParent(bool cleanUp = true);
    Node* child(const std::string& name) const { return lookUp(name); }  // a direct child, or null

    // addChild(), removeChild() and child() call these three. A subclass overrides them to keep its children in an
    // inner node; calling Node::attach() explicitly then still reaches the node itself.
    virtual void attach(Node* child, int z, const std::string& name);
    virtual void detach(Node* child, bool cleanUp);
    virtual Node* lookUp(const std::string& name) const;

    // ---- Entering and leaving a scene ----
    // The base versions pass each call on to the children. A node added to a running scene gets the first two at once
    // (the second not before the scene itself gets it); a node removed from it gets the last two.
    virtual void onEnter();
    virtual void onEnterTransitionDidFinish();
    virtual void onExitTransitionDidStart();
    virtual void onExit();
    bool isTicking() const override { return isRunning(); }
    bool isRunning() const { return _stage != Stage::Outside; }
    class Scene* scene() const;  // the outermost scene above, or null
    // Calls `handler` for the event until this node begins to leave the scene.
    template <class Payload, class Function> void listen(Event<Payload> event, Function handler) {
        _eventListeners.emplace_back(event, std::move(handler));
    }
    void setUpdating(bool updating);  // whether update() is called each frame
    virtual void update(float seconds);

    // ---- Actions ----
    Action* run(Action* action, int tag = 0);
    Action* actionByTag(int tag) const;
    void stopActionByTag(int tag);
    void stopAllActions();

    // ---- Touches ----
    // A node has at most one listener. It receives touches anywhere on the screen, in the node's drawing order. Null
    // removes it.
    void setTouchListener(std::unique_ptr<TouchListener> listener);
    TouchListener* touchListener() const { return _touchListener.get(); }
    // While on, the node and its subtree react to no touches but still swallow them. For nodes that are animating out.
    bool isIgnoringTouches() const { return _ignoringTouches; }
    void setIgnoringTouches(bool ignoring) { _ignoringTouches = ignoring; }
    // Whether this node clips its children at that point. They get no touches there.
    virtual bool hides([[maybe_unused]] Vec2 world) const { return false; }

    // ---- Drawing ----
    // Draws the whole subtree; overridden by nodes that clip or redirect it. `tint` is inherited from the parent.
    virtual void visit(Canvas& canvas, const Transform& parentToWorld, Color tint);

protected:
    // Draws this node without its children. `tint` combines its colour and opacity with those it inherits.
    virtual void draw(Canvas&, [[maybe_unused]] const Transform& toWorld, [[maybe_unused]] Color tint) {}
    Color cascade(Color tint) const;  // the tint to pass to the children; white when this node is not cascading

private:
    enum class Stage : std::uint8_t { Outside, Entering, Inside, Leaving };

    void cleanUp();  // ends the actions and timers of the subtree
    template <class Hook> void callOnChildren(Stage stage, Hook hook);

    Vec2 _position, _anchor;
    Size _size;
    float _rotation = 0, _scaleX = 1, _scaleY = 1;
    mutable Transform _toParent;
    mutable bool _transformDirty = false, _orderDirty = false;
    bool _visible = true, _cascading = false, _fadedOut = false, _ignoringTouches = false;
    Stage _stage = Stage::Outside;
    std::uint8_t _opacity = 255;
    Color _color;
    int _z = 0, _tag = 0;
    unsigned _addedAs = 0;  // a serial number: of two children with equal z, the one added later is drawn in front
    std::string _name;
    Node* _parent = nullptr;
    mutable std::vector<RefPtr<Node>> _children;
    RefPtr<Material> _material;
    std::unique_ptr<TouchListener> _touchListener;
    std::vector<EventListener> _eventListeners;
    friend class ActionRunner;
    struct RunningAction {
        RefPtr<Action> action;
        unsigned startFrame;  // the frame in which the action started; time counts from the next frame
    };
    std::vector<RunningAction> _actions;
    int _runnerIndex = -1;  // this node's index in ActionRunner's list; -1 while it has no actions
};

// ---- Search by path ----
// "a/b/c" descends child by child. "//name" is the first node of that name in the whole subtree, depth first. The two
// can be combined: "header//btn_close". Names must match exactly.

// For a node that may be missing. Returns null when it is missing or of another class, or when `root` is null.
Node* findNode(Node* root, std::string_view path);
template <class T = Node> T* find(Node* root, std::string_view path) { return dynamic_cast<T*>(findNode(root, path)); }

// need() is for a node that must exist. A missing one is logged as an error and a detached dummy node is returned, so
// the caller never sees null.
void logMissingNode(Node* root, std::string_view path, const char* kind);
template <class T = Node> T* need(Node* root, std::string_view path) {
    if (T* node = find<T>(root, path)) return node;
    logMissingNode(root, path, typeid(T).name());
    return make<T>();
}

// All nodes of the subtree with that name, or whose whole name matches a regular expression.
std::vector<Node*> findAll(Node* root, std::string_view name);
std::vector<Node*> findMatching(Node* root, const std::string& pattern);

}  // namespace engine
