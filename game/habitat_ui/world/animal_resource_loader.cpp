#include "game/habitat_ui/world/animal_resource_loader.h"

#include "framework/net/downloads/download_manager.h"
#include "game/animals/animal_manager.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/resources/resource_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

// Counts one load in flight for as long as it lives, so that a stopped routine is counted off too.
class AnimalResourceLoader::CountedLoad {
public:
	explicit CountedLoad(AnimalResourceLoader* loader) : m_loader(loader)
	{
		loader->set_ResourceLoadCounter(loader->ResourceLoadCounter() + 1);
	}
	~CountedLoad()
	{
		if (m_loader && m_loader->IsLoading())
			m_loader->set_ResourceLoadCounter(m_loader->ResourceLoadCounter() - 1);
	}
	CountedLoad(const CountedLoad&) = delete;
	CountedLoad& operator=(const CountedLoad&) = delete;

private:
	engine::Ref<AnimalResourceLoader> m_loader;
};

void AnimalResourceLoader::set_ResourceLoadCounter(int32_t count)
{
	const int32_t previous = std::exchange(m_resource_load_counter, std::max(count, 0));
	UIManager::set_ResourceLoadCounter(UIManager::ResourceLoadCounter() + count - previous);
}

void AnimalResourceLoader::load()
{
	load_portrait();
	load_world_object();
}

void AnimalResourceLoader::reset()
{
	m_coroutine_portrait.stop();
	m_coroutine_world_object.stop();
	set_ResourceLoadCounter(0);
}

// An inactive owner cannot host a routine; it loads again when it is shown.
void AnimalResourceLoader::start(engine::RoutineSlot& slot, engine::Routine routine)
{
	if (m_script->object().active_in_hierarchy()) slot.start(m_script.get(), std::move(routine));
}

// ---- Portrait

void AnimalResourceLoader::load_portrait()
{
	m_coroutine_portrait.stop();
	WidgetImage* const portrait = owner() ? owner()->Portrait() : nullptr;
	if (!portrait) return;
	const std::string name = owner()->PortraitName();
	if (portrait->object().active_self() && portrait->TextureName() == name) return;
	portrait->set_texture(std::string());
	if (ResourceManager::is_texture_loaded(name))
		set_portrait();
	else
		start(m_coroutine_portrait, portrait_routine());
}

void AnimalResourceLoader::set_portrait()
{
	owner()->Portrait()->set_texture(owner()->PortraitName());
	owner()->refresh_color();
}

engine::Routine AnimalResourceLoader::portrait_routine()
{
	while (m_resource_load_counter > 1) co_await engine::next_frame;
	const CountedLoad load(this);
	if (!owner() || !owner()->Portrait()) co_return;
	set_portrait();
	co_await engine::next_frame;
}

// ---- Model

void AnimalResourceLoader::load_world_object()
{
	m_coroutine_world_object.stop();
	if (!owner() || !owner()->AttachPointWorldObject()) return;
	const ResourceID* const id = owner()->WorldObjectID();
	if (!id) return owner()->remove_world_object_animal();
	const WorldObjectAnimal* const shown = owner()->WorldObjectAnimal();
	if (shown && shown->ResourceID() == *id) return owner()->refresh_world_object_animal();

	owner()->remove_world_object_animal();
	if (ResourceManager::is_in_pool(*id))
		attach_world_object();
	else
		start(m_coroutine_world_object, world_object_routine());
}

engine::Routine AnimalResourceLoader::world_object_routine()
{
	while (m_resource_load_counter > 1) co_await engine::next_frame;
	if (!owner() || !owner()->WorldObjectID()) co_return;
	if (owner()->WorldObjectID()->AssetBundleType() != AssetBundleType::Invalid)
		while (!hadrix::DownloadManager::Instance().IsSystemReady()) co_await engine::next_frame;
	const CountedLoad load(this);
	if (attach_world_object()) co_await engine::next_frame;
}

bool AnimalResourceLoader::attach_world_object()
{
	const ResourceID* const id = owner() ? owner()->WorldObjectID() : nullptr;
	if (!id || !id->IsValidated()) return false;
	const AssetBundleType bundle = id->AssetBundleType();
	if (bundle != AssetBundleType::Invalid && !AssetBundleManager::is_available_on_disk(bundle)) return false;

	engine::SceneObject* const attach_point = owner()->AttachPointWorldObject();
	WorldObjectAnimal* model = ResourceManager::create<WorldObjectAnimal>(*id, attach_point);
	if (!model)
		model = ResourceManager::create<WorldObjectAnimal>(
		    AnimalManager::get_default_world_object(owner()->Rarity()), attach_point);
	if (!model) return false;
	if (!model->ResourceID().IsValidated()) {
		model->object().destroy();
		return false;
	}
	owner()->set_world_object_animal(model);
	model->set_parent(attach_point, owner()->RenderTarget(), /*reset_locals=*/true);
	owner()->refresh_world_object_animal();
	owner()->refresh_color();
	return true;
}

} // namespace game
