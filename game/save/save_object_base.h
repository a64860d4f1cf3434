// Base class of objects that are saved field by field: animals, currencies, quests, board objects.
#pragma once

#include "engine/core/event.h"
#include "engine/objects/record.h"
#include "game/base/listening.h"
#include "game/save/saved.h"

#include <memory>
#include <string>

namespace game {

class DefinitionBase;

// A field's key is SaveKeyBase() + crumb + field name: with the key base "Candy::", the field Saved<int32_t>
// m_level{this, "Level"} of the candy in slot 3 is stored as "Candy::00000003Level". destroy() deletes every
// key with the object's prefix, so no unrelated key may start with it. With an empty key base the prefix is
// the authored id, which must end in "_"; an error is reported otherwise.
class SaveObjectBase : public engine::Record, public Listening<> {
public:
	// Raised after its keys are deleted.
	static inline engine::Event<SaveObjectBase&> on_save_object_destroy_event;

	virtual std::string_view SaveKeyBase() const = 0;
	virtual void destroy(); // deletes the object's keys; its fields then read as their defaults
	virtual void add_listeners();
	virtual void remove_listeners();
	// The crumb, the per-object part of the save keys, is `hex` or, if that is empty, the definition's unique
	// id.
	virtual void assign_definition(std::shared_ptr<game::DefinitionBase> definition,
	                               const std::string& hex = {});
	virtual void cache_save_keys(const std::string& crumb); // overrides must call the base first
	virtual void on_save_object_destroy_listener(SaveObjectBase&) {}

	const std::string& SaveKeyPrefix() const { return m_save_key_prefix; } // empty without a crumb
	const std::string& Hex() const { return m_hex; }                       // the crumb, when hexadecimal
	const std::shared_ptr<game::DefinitionBase>& DefinitionBase() const { return m_definition_base; }
	const std::string& GUID() const { return m_guid.get(); } // empty once it is destroyed
	void set_GUID(const std::string& guid) { m_guid = guid; }
	std::string ClassName() const { return std::string(class_name()); }

protected:
	void swap_save_keys(SaveObjectBase& other); // leaves the stored values where they are

	std::string m_save_crumb;
	std::string m_hex;
	std::shared_ptr<game::DefinitionBase> m_definition_base;

private:
	friend class SavedValue;
	void set_prefix(std::string prefix);

	std::string m_save_key_prefix;
	uint32_t m_prefix_version = 0; // rises with every change of the prefix
	Saved<std::string> m_guid{this, "GUID"};
};

} // namespace game
