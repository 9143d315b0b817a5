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

inline constexpr int topmost = INT_MAX;  // the z of a node in front of all its siblings

// Everything on the screen is a node: a scene, a picture, a text. A node's position is relative to its parent, and its
// children are drawn in front of it. Its actions and timers run while it is in the running scene.
class Node : public Ref {
public:
    Node();
    ~Node() override;

    // ---- Position and appearance ----
    Vec2 position() const { return _position; }
    virtual void setPosition(Vec2 position);  // moves the anchor to this point of the parent
    void setX(float x) { setPosition({x, _position.y}); }
    void setY(float y) { setPosition({_position.x, y}); }
    float rotation() const { return _rotation; }  // in degrees, clockwise
    void setRotation(float degrees);              // around the anchor
    float scale() const { return _scaleX; }
    float scaleX() const { return _scaleX; }
    float scaleY() const { return _scaleY; }
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);  // a negative factor mirrors the node
    Vec2 anchor() const { return _anchor; }
    void setAnchor(Vec2 anchor);         // the point that is at position(): {0, 0} is bottom left, {1, 1} top right
    Size size() const { return _size; }  // before scaling, in points
    virtual void setSize(Size size);
    bool isVisible() const { return _visible; }
    void setVisible(bool visible) { _visible = visible; }
    int opacity() const { return _opacity; }
    virtual void setOpacity(int opacity);  // from 0 to 255; with 0, the node still gets touches
    // Whether an action or animation has faded the node out. Such a node gets no touches until setOpacity() is called.
    bool isFadedOut() const { return _fadedOut; }
    void finishFadeOut();
    Color color() const { return _color; }
    virtual void setColor(Color color);  // a tint; ignores the alpha: use setOpacity()
    // Whether the children take on the node's colour and opacity. True for nodes from a layout, false for others.
    bool isCascading() const { return _cascading; }
    void setCascading(bool cascading) { _cascading = cascading; }
    Material* material() const { return _material; }
    void setMaterial(Material* material);  // null: the usual shader program

    Rect boundingBox() const;  // in the parent's space
    const Transform& toParent() const;
    Transform toWorld() const;
    Vec2 toWorld(Vec2 point) const { return toWorld().apply(point); }
    Vec2 fromWorld(Vec2 point) const { return toWorld().inverse().apply(point); }

    // ---- Identification ----
    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }  // for child() and findNode()
    int tag() const { return _tag; }
    void setTag(int tag) { _tag = tag; }

    // ---- Tree ----
    // Among siblings, a higher z is in front; with the same z, the one that was added later. A negative z is behind the
    // parent.
    int z() const { return _z; }
    void setZ(int z);
    Node* parent() const { return _parent; }
    const std::vector<RefPtr<Node>>& children() const;  // in drawing order
    // Also moves the child here from another parent.
    void addChild(Node* child) { addChild(child, child->z(), child->name()); }
    void addChild(Node* child, int z) { addChild(child, z, child->name()); }
    void addChild(Node* child, int z, const std::string& name) { attach(child, z, name); }
    // Ends the actions and timers of the child and its descendants. If `stopActions` is false, they only pause, and
    // continue when the child is added again.
    void removeChild(Node* child, bool stopActions = true) { detach(child, stopActions); }
    void removeChild(const std::string& name, bool stopActions = true) { detach(child(name), stopActions); }
    void removeAllChildren(bool stopActions = true);
    void removeFromParent(bool stopActions = true);
    Node* child(const std::string& name) const { return lookUpChild(name); }  // a direct one; null if there is none

    // What addChild(), removeChild() and child() do. A scroll view overrides them to keep its children in an inner
    // node, which scrolls. Node::attach() can still add a child to the view itself.
    virtual void attach(Node* child, int z, const std::string& name);
    virtual void detach(Node* child, bool stopActions);
    virtual Node* lookUpChild(const std::string& name) const;

    // ---- Entering and leaving a scene ----
    // Called in this order. A node that is added to a running scene gets the first two at once, or the second when the
    // transition is over. A node that is removed gets the last two. An override must call the base version, which
    // passes the call on to the children.
    virtual void onEnter();
    virtual void onEnterTransitionDidFinish();
    virtual void onExitTransitionDidStart();
    virtual void onExit();  // when the transition to the next scene has ended
    bool areTimersRunning() const override { return isRunning(); }
    bool isRunning() const { return _stage != Stage::Outside; }  // whether it is in the running scene
    class Scene* scene() const;                                  // the root of the tree, if that is a scene; or null
    // Calls `handler` until this node is removed or another scene begins.
    template <class Payload, class Function> void listen(Event<Payload> event, Function handler) {
        _eventListeners.emplace_back(event, std::move(handler));
    }
    void setUpdating(bool updating);  // true: update() is called in each frame
    virtual void update(float seconds);

    // ---- Actions ----
    Action* run(Action* action, int tag = 0);
    Action* actionByTag(int tag) const;  // null if there is none
    void stopActionByTag(int tag);       // all actions with this tag
    void stopAllActions();               // but not those of the children

    // ---- Touches ----
    // Gets touches anywhere on the screen, unless a node in front swallows them.
    void setTouchListener(std::unique_ptr<TouchListener> listener);
    TouchListener* touchListener() const { return _touchListener.get(); }
    // If true, the node and its descendants don't react to touches, but still keep them from the nodes behind. For a
    // popup that is closing.
    bool isIgnoringTouches() const { return _ignoringTouches; }
    void setIgnoringTouches(bool ignoring) { _ignoringTouches = ignoring; }
    // Whether the node clips its children away there, so that they get no touches.
    virtual bool hides([[maybe_unused]] Vec2 world) const { return false; }

    // ---- Drawing ----
    // Draws the node and its children. `tint`: the colour and opacity from its parent.
    virtual void visit(Canvas& canvas, const Transform& parentToWorld, Color tint);

protected:
    // Without the children. `tint` already includes the node's own colour and opacity.
    virtual void draw(Canvas&, [[maybe_unused]] const Transform& toWorld, [[maybe_unused]] Color tint) {}
    Color tintForChildren(Color tint) const;

private:
    enum class Stage : std::uint8_t { Outside, Entering, Inside, Leaving };

    void letChildEnter(Node* child);
    void stopActionsAndTimers();  // also those of all descendants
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
    unsigned _insertionNumber = 0;  // orders the children with the same z
    std::string _name;
    Node* _parent = nullptr;
    mutable std::vector<RefPtr<Node>> _children;
    RefPtr<Material> _material;
    std::unique_ptr<TouchListener> _touchListener;
    std::vector<EventListener> _eventListeners;
    friend class ActionRunner;
    struct RunningAction {
        RefPtr<Action> action;
        unsigned startFrame;  // the action's time counts from the next frame on
    };
    std::vector<RunningAction> _actions;
    int _runnerIndex = -1;  // in ActionRunner::nodes; -1 without actions
};

// ---- Search by path ----
// "a/b" means the child "b" of the child "a". "//name" means the first descendant of that name, however deep. Both can
// be combined: "header//btn_close".
Node* findNode(Node* root, std::string_view path);  // null if there is none
// Null also if the node is of another class.
template <class T = Node> T* find(Node* root, std::string_view path) { return dynamic_cast<T*>(findNode(root, path)); }

void logMissingNode(Node* root, std::string_view path, const char* typeName);
// Never null: for a missing node, logs an error and returns a new one that is not shown.
template <class T = Node> T* need(Node* root, std::string_view path) {
    if (T* node = find<T>(root, path)) return node;
    logMissingNode(root, path, typeid(T).name());
    return make<T>();
}

std::vector<Node*> findAll(Node* root, std::string_view name);  // among all descendants
// The same, by a regular expression for the whole name.
std::vector<Node*> findMatching(Node* root, const std::string& pattern);

}  // namespace engine
