/*
 * Keeps a lucky event's kind on the board and in the save. A new box copies the type, the deluxe
 * flag and the source from its definition and creator into saved fields; a loaded box uses the
 * saved type and flag to find its definition again. Definitions must therefore be set up before
 * boxes are loaded.
 */
#include "game/events/lucky/lucky_event_box.h"

#include "game/events/lucky/lucky_event_definition.h"
#include "game/events/lucky/lucky_event_manager.h"

namespace game {

Ptr<LuckyEventBox> LuckyEventBox::create(const std::string& hex)
{
	auto box = std::make_shared<LuckyEventBox>();
	// Has to come first, because the next line reads saved fields of this slot.
	box->cache_save_keys(hex);
	box->m_definition = LuckyEventManager::get_definition(box->m_lucky_event_type, box->m_is_deluxe);
	return box;
}

Ptr<LuckyEventBox> LuckyEventBox::create(Ptr<LuckyEventDefinition> definition, const std::string& hex,
                                         game::LuckyEventSource source)
{
	auto box = std::make_shared<LuckyEventBox>();
	box->assign_definition(std::move(definition), hex);
	// Needs the definition assigned above; without one it stores nothing.
	box->assign_attributes(source);
	return box;
}

void LuckyEventBox::destroy()
{
	BoardObject::destroy();
	m_definition.reset();
}

void LuckyEventBox::assign_definition(Ptr<game::DefinitionBase> definition, const std::string& hex)
{
	// The cast must precede the move below, which empties the pointer. A definition of another
	// class gives null here.
	m_definition = std::dynamic_pointer_cast<LuckyEventDefinition>(definition);
	BoardObject::assign_definition(std::move(definition), hex);
}

void LuckyEventBox::assign_attributes(game::LuckyEventSource source)
{
	if (source == LuckyEventSource::Invalid || !m_definition) return;
	// A stored source marks the box as already described, which is why an Invalid source is
	// refused above.
	if (LuckyEventSource() != LuckyEventSource::Invalid) return;
	m_is_deluxe = IsDeluxe();
	m_lucky_event_type = LuckyEventType();
	m_lucky_event_source = source;
}

LuckyEventType LuckyEventBox::LuckyEventType() const
{
	return m_definition ? m_definition->LuckyEventType() : LuckyEventType::Invalid;
}

bool LuckyEventBox::IsDeluxe() const { return m_definition && m_definition->IsDeluxe(); }

} // namespace game
