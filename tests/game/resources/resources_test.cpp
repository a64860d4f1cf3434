/*
 * Checks how resources are created, pooled and attached, and how scenes are searched, on small
 * trees of objects built by hand under the loop's root instead of in a running game. It also
 * covers when bundles may be downloaded and how temporary children are cleared. Destroyed objects
 * are looked at through references after a step of the loop, which gives the destruction time to
 * happen. Fields that a template would normally fill are set by name with find_field().
 */
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/objects/callback_list.h"
#include "game/base/scene_helpers.h"
#include "game/base/temp_object_containers.h"
#include "game/economy/player/player_manager.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/resources/attach_resource.h"
#include "game/resources/resource_manager.h"
#include "tests/engine/system/scratch.h"

#include <algorithm>
#include <doctest/doctest.h>
#include <unistd.h>

using namespace game;
using engine::SceneObject;

namespace {

// Remembers the name of the last resource attached below it, so a test can see that the widget was
// told.
struct WidgetBase : ResourceBase {
	COMPONENT(WidgetBase, ResourceBase)
	void on_resource_attached(SceneObject& resource) override { m_attached = resource.name; }
	std::string m_attached;
};

SceneObject& root() { return engine::Loop::current().root(); }

// Returns a new object that passes for an instance of the template with this id.
WidgetBase& piece(const ResourceID& id)
{
	WidgetBase& made = root().add_child("piece").add<WidgetBase>();
	// The pool files an object under this id, so it has to be set before return_to_pool() for
	// create() to find the object again.
	engine::find_field(made, "resource_id").as<ResourceID>() = id;
	return made;
}

} // namespace

TEST_CASE("ResourceManager reuses what was pooled last, and tells a widget which resource it got")
{
	const ResourceID id("UI/badge", ResourceID::FILE_EXTENSION_TEMPLATE), unknown("UI/nothing", "");
	WidgetBase& holder = root().add_child("holder").add<WidgetBase>();
	SceneObject& parent = holder.object().add_child("parent");
	CHECK(ResourceManager::create(id, nullptr) == nullptr);
	CHECK(ResourceManager::create(unknown, &parent) == nullptr);
	// The template has no component of this class.
	CHECK(ResourceManager::create<WidgetBase>(id, &parent) == nullptr);
	// The failed calls above must leave nothing behind in the pool.
	CHECK_FALSE(ResourceManager::is_in_pool(id));
	SceneObject* const made = ResourceManager::create(id, &parent, true);
	REQUIRE(made);
	CHECK(made->parent() == &parent);
	// The holder is not the direct parent of the new object but one level further up, and is still
	// told.
	CHECK(holder.m_attached == "badge");

	WidgetBase &a = piece(id), &b = piece(id), &c = piece(id);
	// `b` is returned twice on purpose and must not be pooled twice. The pool then holds a, b, c.
	// Once `b` is destroyed, create() gives `c`, then `a`, and nothing is left.
	for (WidgetBase* each : {&a, &b, &c, &b}) each->return_to_pool(false);
	CHECK_FALSE(c.object().active_self());
	CHECK(ResourceManager::is_in_pool(&b));
	b.object().destroy();
	engine::Loop::current().step(0.1f);
	CHECK(ResourceManager::create<WidgetBase>(id, &parent) == &c);
	CHECK(ResourceManager::create<WidgetBase>(id, &parent) == &a);
	CHECK_FALSE(ResourceManager::is_in_pool(id));

	const auto request = ResourceManager::request_template(id);
	CHECK(ResourceManager::get_request(id) == request);
	// Another thread reads the template. The test waits for it for at most 30 seconds.
	for (int i = 0; i < 30'000 && !request->is_done; ++i) engine::Loop::current().step(0.01f), usleep(1000);
	// The loop above also ends when the time is up, so the result has to be checked separately.
	CHECK(request->is_done);
	ResourceManager::clear_request(id);
	CHECK_FALSE(ResourceManager::get_request(id));
}

TEST_CASE("attach_resource() replaces the parent's children, and ignores an id that is not validated")
{
	SceneObject& parent = root().add_child("parent");
	// An unusual layer, to show that the attached objects take it over from the parent.
	parent.layer = 5;
	const engine::Ref<SceneObject> old = &parent.add_child("old");
	// An id made by this constructor does not count as validated, so nothing is attached and the
	// old child stays. The step comes before the check because a destroyed child might disappear
	// only then.
	CHECK(QuibHelper::attach_resource(ResourceID("UI/badge", ".xml"), &parent) == nullptr);
	engine::Loop::current().step(0.1f);
	CHECK(old);
	ResourceID authored;
	// Setting the path as a field, the way authored data does, gives an id that is accepted.
	engine::find_field(authored, "file_path").as<std::string>() = "UI/badge";
	SceneObject* const made = QuibHelper::attach_resource(authored, &parent);
	REQUIRE(made);
	for (const SceneObject* object : made->subtree()) CHECK(object->layer == 5);
	engine::Loop::current().step(0.1f);
	CHECK_FALSE(old);
}

TEST_CASE("QuibHelper finds active objects, depths, indexes, positions and events in a scene")
{
	using namespace QuibHelper;
	SceneObject& top = root().add_child("top");
	// Only `middle` is switched off. `leaf` is active itself but not in the scene, which is the
	// difference between the two is_active() calls on its widget.
	SceneObject& middle = top.add_child("middle", false);
	SceneObject& leaf = middle.add_child("leaf");
	WidgetBase& widget = leaf.add<WidgetBase>();
	ResourceBase& base = top.add<ResourceBase>();
	engine::Ref<WidgetBase> none;
	CHECK(is_active(&widget, false));
	CHECK_FALSE(is_active(&widget));
	CHECK_FALSE(is_active(none));
	CHECK_FALSE(is_parent_active(&widget));
	CHECK_FALSE(is_any_active(std::vector<ResourceBase*>{nullptr, &widget}));
	CHECK(get_active<ResourceBase>(std::vector<ResourceBase*>{&widget, &base}) == &base);
	// The depth counts the objects in between: none between `leaf` and "middle", one between
	// `leaf` and "top".
	CHECK(get_depth(&leaf, "middle") == 0);
	CHECK(get_depth(&leaf, "top") == 1);
	CHECK(is_child_of(&leaf, &top));
	CHECK(has_any_component<TempObjectContainers, ResourceBase>(&widget));
	// An object of exactly the requested class wins over a derived one, even if the derived one
	// comes first. The next line shows that a derived object is taken when there is no exact
	// match. Null entries are skipped but keep their index.
	CHECK(get_index<ResourceBase>(std::vector<ResourceBase*>{&widget, &base}) == 1);
	CHECK(get_index<ResourceBase>(std::vector<ResourceBase*>{nullptr, &widget}) == 1);
	CHECK(get_index<TempObjectContainers>(std::vector<ResourceBase*>{&widget}) == -1);

	// Reaches the component on `top` itself, but not the derived one further down on `leaf`.
	set_enabled<ResourceBase>(&top, false);
	CHECK(widget.is_enabled_self());
	CHECK_FALSE(base.is_enabled_self());
	top.set_position({10, 1, 0});
	// The last argument selects world coordinates. `leaf` goes from world x 10 to 3, which is -7
	// relative to its parent, and y stays 1.
	set_x(&leaf, 3, false);
	CHECK(leaf.world_position() == engine::Vec3(3, 1, 0));
	CHECK(compare_position_x(&leaf, &top) == -1);
	// A null object sorts after an existing one.
	CHECK(compare_position_x(nullptr, &top) == 1);
	// Taking over the world position of `top` brings the local position of `leaf` back to zero.
	copy_position(&leaf, &top);
	CHECK(leaf.position() == engine::Vec3(0, 0, 0));

	engine::CallbackList calls;
	calls.add(&widget, "on_click");
	CHECK(has_event(calls, &widget, "on_click"));
	CHECK_FALSE(has_event(calls, &base, "on_click"));
}

TEST_CASE("asset bundles may be downloaded from certain habitats or player levels on")
{
	using Type = AssetBundleType;
	const ScratchFolder folder;
	engine::set_data_folder(folder.path);
	// Static, so that the lambda below can read it without a capture. Later changes to it take
	// effect at the next query.
	static int32_t s_habitats = 2;
	CHECK_FALSE(AssetBundleManager::is_ready_for_download(Type::Animals_00));
	AssetBundleManager::s_is_habitat_acquired_or_full = [](int32_t index) { return index < s_habitats; };
	AssetBundleManager::setup();
	const auto count = [] {
		return std::ranges::count_if(AssetBundleManager::BUNDLES, [](const auto& bundle) {
			return AssetBundleManager::is_ready_for_download(bundle.type);
		});
	};
	// With two habitats only indexes 0 and 1 count as acquired, which is not enough for any
	// bundle.
	CHECK(count() == 0);
	PlayerManager::set_Level(15);
	CHECK(count() == 1); // the product pack
	s_habitats = 11;
	CHECK(count() == 7);
	// A requirement of -1 does not open the festival bundle at level 15, whereas 0 does, which
	// raises the count from 7 to 8.
	AssetBundleManager::set_player_level_requirement(Type::Festivals_00, -1);
	CHECK(count() == 7);
	AssetBundleManager::set_player_level_requirement(Type::Festivals_00, 0);
	CHECK(count() == 8);
	CHECK(AssetBundleManager::get_asset_bundle_type("Assets/DLC/WorldObjects/Habitats/Farm") ==
	      Type::Habitats_00);
	CHECK(AssetBundleManager::get_asset_bundle_type("") == Type::Invalid);
}

TEST_CASE("TempObjectContainers deletes its children at the start, and empties its manager containers")
{
	// The bench starts inactive so that the component does not begin its work before its
	// containers are set. Activating it below sets off the clearing.
	SceneObject& bench = root().add_child("bench", false);
	const engine::Ref<SceneObject> kept = &bench.add_child("kept"), inside = &kept->add_child("inside"),
	                               other = &bench.add_child("other");
	// `kept` is both a child of the bench and a listed container. It therefore survives and loses
	// only what is inside it, while `other` is deleted as an ordinary child.
	engine::find_field(bench.add<TempObjectContainers>(), "manager_containers")
	    .as<std::vector<engine::Ref<SceneObject>>>() = {kept};
	bench.set_active(true);
	engine::Loop::current().step(0.1f);
	CHECK(kept);
	CHECK_FALSE(inside);
	CHECK_FALSE(other);
}
