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

// Everything on the screen is a tree of nodes. A node has a place in its parent, draws itself, then its children, and
// lives with the scene it stands in: its actions and timers run while that scene does.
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
    void setScale(float x, float y);  // negative mirrors
    Vec2 anchor() const { return _anchor; }
    void setAnchor(Vec2 anchor);  // 0 to 1 of the content size
    Size size() const { return _size; }
    virtual void setSize(Size size);
    bool isVisible() const { return _visible; }
    void setVisible(bool visible) { _visible = visible; }
    int opacity() const { return _opacity; }
    virtual void setOpacity(int opacity);  // 0 to 255; at 0 it still takes touches
    // Opacity 0 at the end of an action or an animation: as good as hidden, until it gets an opacity again.
    bool isFadedOut() const { return _fadedOut; }
    void setFadedOut();
    Color color() const { return _color; }
    virtual void setColor(Color color);  // its alpha is not used: opacity stands apart
    // Whether opacity and colour reach the children. On for what comes from a layout, off for what code makes.
    bool isCascading() const { return _cascading; }
    void setCascading(bool cascading) { _cascading = cascading; }
    Material* material() const { return _material; }
    void setMaterial(Material* material);  // null: the ordinary one

    // In the parent's space, with scale, rotation and anchor applied.
    Rect boundingBox() const;
    const Transform& toParent() const;
    Transform toWorld() const;
    Vec2 toWorld(Vec2 point) const { return toWorld().apply(point); }
    Vec2 fromWorld(Vec2 point) const { return toWorld().inverse().apply(point); }

    // ---- What the game knows it by ----
    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }
    int tag() const { return _tag; }
    void setTag(int tag) { _tag = tag; }
    Ref* userObject() const { return _userObject; }
    void setUserObject(Ref* object) { _userObject = object; }

    // ---- Tree ----
    // Drawn in the order of z; equal ones in the order in which they came.
    int z() const { return _z; }
    void setZ(int z);
    Node* parent() const { return _parent; }
    const std::vector<RefPtr<Node>>& children() const;  // in drawing order
    void addChild(Node* child) { addChild(child, child->z(), child->name()); }
    void addChild(Node* child, int z) { addChild(child, z, child->name()); }
    void addChild(Node* child, int z, const std::string& name) { attach(child, z, name); }
    // Clean-up ends the actions and timers of the whole subtree; a node that only moves keeps them without it.
    void removeChild(Node* child, bool cleanUp = true) { detach(child, cleanUp); }
    void removeChild(const std::string& name, bool cleanUp = true) { detach(child(name), cleanUp); }
    void removeAllChildren(bool cleanUp = true);
    void removeFromParent(bool cleanUp = true);
    Node* child(const std::string& name) const { return lookUp(name); }  // a direct child, or null

    // addChild, removeChild and child end in these three. A scene overrides them to send its children to an inner node;
    // Node::attach and its siblings then still reach the scene itself.
    virtual void attach(Node* child, int z, const std::string& name);
    virtual void detach(Node* child, bool cleanUp);
    virtual Node* lookUp(const std::string& name) const;

    // ---- Life in a scene ----
    // Each is passed on to the subtree by the base. Added to a running scene, a node gets the first two at once (the
    // second waits for the scene's own entry); removed from it, the last two.
    virtual void onEnter();
    virtual void onEnterTransitionDidFinish();
    virtual void onExitTransitionDidStart();
    virtual void onExit();
    bool isTicking() const override { return isRunning(); }
    bool isRunning() const { return _stage != Stage::Outside; }
    class Scene* scene() const;  // the outermost scene above, or null
    // Hears an event until this node begins to leave the scene.
    template <class Payload, class Function> void listen(Event<Payload> event, Function handler) {
        _eventListeners.emplace_back(event, std::move(handler));
    }
    void setUpdating(bool updating);  // whether update() is called each frame
    virtual void update(float seconds);

    // ---- Actions ----
    Action* run(Action* action, int tag = 0);
    Action* actionByTag(int tag) const;
    void stopAction(Action* action);
    void stopActionByTag(int tag);
    void stopAllActions();

    // ---- Touches ----
    // One listener a node; it covers the whole screen and stands where the node is drawn. Null takes it off.
    void setTouchListener(std::unique_ptr<TouchListener> listener);
    TouchListener* touchListener() const { return _touchListener.get(); }
    // For what is on its way out: it and all that it holds swallow touches as before, and react to none.
    bool isDeaf() const { return _deaf; }
    void setDeaf(bool deaf) { _deaf = deaf; }
    // Whether it keeps touches there from what it holds, because it does not show it there.
    virtual bool hides([[maybe_unused]] Vec2 world) const { return false; }

    // ---- Drawing ----
    // The whole subtree; overridden by nodes that clip or redirect it. `tint` is what reaches this node from above.
    virtual void visit(Canvas& canvas, const Transform& parentToWorld, Color tint);

protected:
    // This node alone. `tint` is colour and opacity with all that cascades.
    virtual void draw(Canvas&, [[maybe_unused]] const Transform& toWorld, [[maybe_unused]] Color tint) {}
    Color cascade(Color tint) const;  // what the children get

private:
    enum class Stage : std::uint8_t { Outside, Entering, Inside, Leaving };

    void cleanUp();  // ends the actions and timers of the subtree
    template <class Hook> void passOn(Stage from, Hook hook);

    Vec2 _position, _anchor;
    Size _size;
    float _rotation = 0, _scaleX = 1, _scaleY = 1;
    mutable Transform _toParent;
    mutable bool _transformDirty = false, _orderDirty = false;
    bool _visible = true, _cascading = false, _fadedOut = false, _deaf = false;
    Stage _stage = Stage::Outside;
    std::uint8_t _opacity = 255;
    Color _color;
    int _z = 0, _tag = 0;
    unsigned _age = 0;  // when it came to its parent
    std::string _name;
    Node* _parent = nullptr;
    mutable std::vector<RefPtr<Node>> _children;
    RefPtr<Ref> _userObject;
    RefPtr<Material> _material;
    std::unique_ptr<TouchListener> _touchListener;
    std::vector<EventListener> _eventListeners;
    friend class ActionRunner;
    struct RunningAction {
        RefPtr<Action> action;
        unsigned since;  // the frame in which it was started; its time begins with the next
    };
    std::vector<RunningAction> _actions;
    int _actingAt = -1;  // its place among the nodes with actions
};

// ---- Search by path ----
// "a/b/c" goes down child by child, "//name" is the first of that name in the whole subtree, depth first; both join:
// "header//btn_close". Names are compared whole.

// For a node that may be missing: null when it is, when it is of another kind, or when `root` is null.
Node* findNode(Node* root, std::string_view path);
template <class T = Node> T* find(Node* root, std::string_view path) { return dynamic_cast<T*>(findNode(root, path)); }

// For a node that must be there. A missing one is logged at error priority and a loose stand-in answers, so the caller
// never sees null.
void logMissingNode(Node* root, std::string_view path, const char* kind);
template <class T = Node> T* need(Node* root, std::string_view path) {
    if (T* node = find<T>(root, path)) return node;
    logMissingNode(root, path, typeid(T).name());
    return make<T>();
}

// All of that name in the subtree, and all whose whole name matches a regular expression.
std::vector<Node*> findAll(Node* root, std::string_view name);
std::vector<Node*> findMatching(Node* root, const std::string& pattern);

}  // namespace engine
