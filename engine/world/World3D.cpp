#include "engine/world/World3D.h"
#include <btBulletDynamicsCommon.h>

namespace engine {

namespace {

btVector3 toBullet(Vec3 v) { return {v.x, v.y, v.z}; }
Vec3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

btTransform toBullet(Vec3 position, const Rotation& rotation) {
    auto& [x, y, z] = rotation.axes;
    return btTransform(btMatrix3x3(x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z), toBullet(position));
}

}  // namespace

struct World3D::Bullet {
    // Bullet only has pointers to the shape and the body, so they are owned here.
    struct Solid {
        std::unique_ptr<btCollisionShape> shape;
        std::unique_ptr<btRigidBody> body;
    };

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
    std::vector<Solid> fixed, boxes;
    double pendingTime = 0;  // seconds that have not been simulated yet

    ~Bullet() {
        for (auto* solids : {&fixed, &boxes})
            for (Solid& solid : *solids) world.removeRigidBody(solid.body.get());
    }

    // A body with a mass of 0 never moves.
    btRigidBody& add(std::vector<Solid>& solids, std::unique_ptr<btCollisionShape> shape, float mass,
                     const btTransform& place, Surface surface) {
        btVector3 inertia(0, 0, 0);
        if (mass > 0) shape->calculateLocalInertia(mass, inertia);
        btRigidBody::btRigidBodyConstructionInfo info(mass, /*motionState=*/nullptr, shape.get(), inertia);
        info.m_startWorldTransform = place;
        info.m_restitution = surface.restitution;
        info.m_friction = surface.friction;
        solids.push_back({std::move(shape), std::make_unique<btRigidBody>(info)});
        btRigidBody& body = *solids.back().body;
        world.addRigidBody(&body);
        return body;
    }

    btRigidBody& box(int number) const { return *boxes.at(static_cast<std::size_t>(number)).body; }
};

World3D::World3D(Vec3 gravity) : _bullet(std::make_unique<Bullet>()) { _bullet->world.setGravity(toBullet(gravity)); }
World3D::~World3D() = default;

void World3D::addFixedBox(Vec3 size, Vec3 position, const Rotation& rotation, Surface surface) {
    _bullet->add(_bullet->fixed, std::make_unique<btBoxShape>(toBullet(size * 0.5f)), /*mass=*/0,
                 toBullet(position, rotation), surface);
}

void World3D::addFixedCylinder(float radius, float height, Vec3 position, Surface surface) {
    _bullet->add(_bullet->fixed, std::make_unique<btCylinderShape>(btVector3(radius, height / 2, radius)), /*mass=*/0,
                 toBullet(position, {}), surface);
}

// Unlike a fixed box, this one can move: for example, it is a die that the player throws.
int World3D::addBox(Vec3 size, float mass, const Body& start, Surface surface, float angularFactor) {
    int number = static_cast<int>(_bullet->boxes.size());  // the box's place in `boxes`, to which add() appends it
    btRigidBody& box = _bullet->add(_bullet->boxes, std::make_unique<btBoxShape>(toBullet(size * 0.5f)), mass,
                                    toBullet(start.position, start.rotation), surface);
    box.setAngularFactor(angularFactor);           // how much collisions make the box spin: 1 is natural, 0 not at all
    box.setActivationState(DISABLE_DEACTIVATION);  // else Bullet would stop simulating a box that hardly moves
    box.setLinearVelocity(toBullet(start.velocity));
    box.setAngularVelocity(toBullet(start.spin));
    return number;
}

// The columns of `basis` are the directions of the box's own axes.
World3D::Body World3D::body(int box) const {
    const btRigidBody& body = _bullet->box(box);
    const btMatrix3x3& basis = body.getWorldTransform().getBasis();
    return {fromBullet(body.getWorldTransform().getOrigin()),
            {{fromBullet(basis.getColumn(0)), fromBullet(basis.getColumn(1)), fromBullet(basis.getColumn(2))}},
            fromBullet(body.getLinearVelocity()),
            fromBullet(body.getAngularVelocity())};
}

// In steps of the same length, whatever the frame rate: so the same throw always has the same result.
void World3D::step(float seconds) {
    constexpr double stepLength = 1 / 120., rounding = 1e-5;
    constexpr int noSubsteps = 0;  // else Bullet would divide the step again
    _bullet->pendingTime += seconds;
    while (_bullet->pendingTime + rounding >= stepLength) {
        _bullet->world.stepSimulation(btScalar(stepLength), noSubsteps);
        _bullet->pendingTime -= stepLength;
    }
}

}  // namespace engine
