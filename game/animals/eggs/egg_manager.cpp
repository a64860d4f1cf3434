#include "game/animals/eggs/egg_manager.h"

#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/save/save_slots.h"
#include "game/util/collection_helper.h"

namespace game {

static SaveSlots<Egg> s_eggs{"EggManager::NumHexValuesEgg"};
static SaveSlots<EggBox> s_egg_boxes{"EggManager::NumHexValuesEggBox"};

void EggManager::setup()
{
	listen<&destroy_pending>(SaveSystem::on_save_system_write_started_event);
	const auto is_kept = [](const auto& object) { return object.IsOnBoard() && object.Definition(); };
	s_eggs.load([](const std::string& hex) { return Egg::create(hex); }, is_kept);
	s_egg_boxes.load([](const std::string& hex) { return EggBox::create(hex); }, is_kept);
}

std::shared_ptr<EggDefinition> EggManager::get_definition(EggType type, AnimalCategory)
{
	if (!Data() || type == EggType::Invalid) return {};
	return CollectionHelper::find(Data()->m_definitions, [=](const auto& d) { return d->EggType() == type; });
}

std::shared_ptr<Egg> EggManager::create_egg(const std::shared_ptr<EggDefinition>& definition,
                                            EggSource source)
{
	if (!definition) return {};
	return s_eggs.create([&](const std::string& hex) { return Egg::create(definition, hex, source); });
}

std::shared_ptr<Egg> EggManager::create_egg(const std::shared_ptr<EggBox>& box)
{
	return box ? create_egg(box->Definition(), box->EggSource()) : nullptr;
}

std::shared_ptr<EggBox> EggManager::create_egg_box(const std::shared_ptr<EggDefinition>& definition,
                                                   EggSource source)
{
	if (!definition) return {};
	return s_egg_boxes.create(
	    [&](const std::string& hex) { return EggBox::create(definition, hex, source); });
}

void EggManager::destroy(const std::shared_ptr<Egg>& egg)
{
	if (s_eggs.destroy(egg)) wait_to_call(&destroy_pending, s_wait_to_destroy);
}

void EggManager::destroy(const std::shared_ptr<EggBox>& box)
{
	if (s_egg_boxes.destroy(box)) wait_to_call(&destroy_pending, s_wait_to_destroy);
}

void EggManager::destroy_pending()
{
	s_eggs.destroy_pending();
	s_egg_boxes.destroy_pending();
}

std::shared_ptr<Egg> EggManager::get_egg_at_socket(int32_t index)
{
	return s_eggs.find([=](const Egg& egg) { return egg.SocketIndex() == index; });
}

std::shared_ptr<EggBox> EggManager::get_egg_box_at_socket(int32_t index)
{
	return s_egg_boxes.find([=](const EggBox& box) { return box.SocketIndex() == index; });
}

} // namespace game
