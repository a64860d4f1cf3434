#include "engine/content/pool.h"

#include "engine/content/templates.h"
#include "engine/objects/scene_object.h"

#include <algorithm>

namespace engine {

SceneObject& Pool::take(const std::string& template_path, SceneObject& into)
{
	return take(template_path, into,
	            [&]() -> SceneObject& { return Templates::instantiate(template_path, into); });
}

SceneObject& Pool::take(const std::string& template_path, SceneObject& into,
                        const std::function<SceneObject&()>& make)
{
	Bucket& bucket = m_buckets[template_path];
	while (!bucket.instances.empty()) {
		const Ref<SceneObject> instance = bucket.instances.back();
		bucket.instances.pop_back();
		if (!instance || instance->is_doomed()) continue;
		instance->set_parent(into, SceneObject::Keep::Nothing);
		instance->set_local(bucket.pose);
		instance->name = bucket.name;
		return *instance;
	}
	SceneObject& made = make();
	bucket.pose = made.local();
	bucket.name = made.name;
	return made;
}

void Pool::give_back(const std::string& template_path, SceneObject& instance)
{
	instance.set_active(false);
	if (!holds(template_path, instance)) m_buckets[template_path].instances.push_back(&instance);
}

bool Pool::holds(const std::string& template_path, const SceneObject& instance) const
{
	const auto at = m_buckets.find(template_path);
	return at != m_buckets.end() && std::ranges::any_of(at->second.instances, [&](const auto& each) {
		       return each.get() == &instance;
	       });
}

size_t Pool::size(const std::string& template_path) const
{
	const auto at = m_buckets.find(template_path);
	if (at == m_buckets.end()) return 0;
	return size_t(std::ranges::count_if(at->second.instances,
	                                    [](const auto& each) { return each && !each->is_doomed(); }));
}

} // namespace engine
