// Base of what is saved field by field: animals, currencies, quests, all that lies on the board.
#pragma once

#include "engine/core/event.h"
#include "engine/core/record.h"
#include "game/base/listening.h"
#include "game/save/saved.h"

#include <memory>
#include <string>

namespace game {

class DefinitionBase;

// class Candy : public SaveObjectBase { ... std::string_view SaveKeyBase() const override { return "Candy::";
// } Saved<int32_t> m_level{this, "Level"}; }: the candy in slot 3 keeps it under "Candy::00000003Level".
// Destroying an object deletes all keys that begin with its prefix, so that is the beginning of no other key.
// Without a key base the prefix is the authored id alone, which ends with "_"; a wrong one is reported.
class SaveObjectBase : public engine::Record, public Listening<> {
public:
	static inline engine::Event<SaveObjectBase&> on_save_object_destroy_event; // its keys are gone by then

	virtual std::string_view SaveKeyBase() const = 0;
	virtual void destroy(); // ends its saved life; its fields then read as if nothing had been stored
	virtual void add_listeners();
	virtual void remove_listeners();
	// The crumb is the slot's id; without one, the definition's unique id.
	virtual void assign_definition(std::shared_ptr<game::DefinitionBase> definition,
	                               const std::string& hex = {});
	virtual void cache_save_keys(const std::string& crumb); // who overrides it calls the base first
	virtual void on_save_object_destroy_listener(SaveObjectBase&) {}

	const std::string& SaveKeyPrefix() const { return m_save_key_prefix; } // empty without a crumb
	const std::string& Hex() const { return m_hex; }                       // the crumb, when hexadecimal
	const std::shared_ptr<game::DefinitionBase>& DefinitionBase() const { return m_definition_base; }
	const std::string& GUID() const { return m_guid.get(); } // empty once it is destroyed
	void set_GUID(const std::string& guid) { m_guid = guid; }
	std::string ClassName() const { return std::string(class_name()); }

protected:
	std::string m_save_crumb, m_save_key_prefix, m_hex;
	std::shared_ptr<game::DefinitionBase> m_definition_base;

private:
	Saved<std::string> m_guid{this, "GUID"};
};

} // namespace game
