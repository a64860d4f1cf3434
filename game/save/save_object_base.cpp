#include "game/save/save_object_base.h"

#include "engine/core/log.h"
#include "engine/system/cryptography.h"
#include "game/base/definition_base.h"
#include "game/text/hex_texts.h"

#include <iterator>
#include <set>

namespace game {

// Reports an authored id that is unsafe as a key prefix. The underscore at its end distinguishes it from keys
// that begin with a class name; it must also not be the start of another authored id, or the reverse.
static void check_authored_id(const std::string& id)
{
	static std::set<std::string> s_ids;
	const auto [place, is_new] = s_ids.insert(id);
	if (!is_new) return;
	const auto next = std::next(place);
	const bool begins_next = next != s_ids.end() && next->starts_with(id);
	const bool is_begun = place != s_ids.begin() && id.starts_with(*std::prev(place));
	if (!id.ends_with('_') || begins_next || is_begun)
		engine::log_error("The unique id " + id + " doesn't keep its saved values apart from others");
}

void SaveObjectBase::assign_definition(std::shared_ptr<game::DefinitionBase> definition,
                                       const std::string& hex)
{
	m_definition_base = std::move(definition);
	if (!hex.empty())
		cache_save_keys(hex);
	else
		cache_save_keys(m_definition_base ? m_definition_base->UniqueID() : std::string());
}

void SaveObjectBase::cache_save_keys(const std::string& crumb)
{
	m_save_crumb = crumb;
	set_prefix(crumb.empty() ? std::string() : std::string(SaveKeyBase()) + crumb);
	if (crumb.empty()) return;
	if (SaveKeyBase().empty()) check_authored_id(crumb);
	if (StringHelper::is_hex(crumb)) m_hex = crumb;
	if (GUID().empty()) set_GUID(engine::random_guid());
}

void SaveObjectBase::set_prefix(std::string prefix)
{
	m_save_key_prefix = std::move(prefix);
	++m_prefix_version;
}

void SaveObjectBase::swap_save_keys(SaveObjectBase& other)
{
	std::swap(m_save_crumb, other.m_save_crumb);
	std::swap(m_hex, other.m_hex);
	std::swap(m_save_key_prefix, other.m_save_key_prefix);
	++m_prefix_version;
	++other.m_prefix_version;
}

// Clears the prefix too, because a new object may get the slot at once: a late write or a second destroy()
// must not reach the new object's keys.
void SaveObjectBase::destroy()
{
	if (m_save_crumb.empty()) return;
	remove_listeners();
	SaveSystem::delete_matching_keys(m_save_key_prefix);
	m_save_crumb.clear();
	set_prefix({});
	on_save_object_destroy_event(*this);
}

void SaveObjectBase::add_listeners()
{
	remove_listeners();
	listen<&SaveObjectBase::on_save_object_destroy_listener>(on_save_object_destroy_event);
}

void SaveObjectBase::remove_listeners() { stop_listening(); }

} // namespace game
