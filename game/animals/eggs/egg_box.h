// A box on the board that opens into one egg.
#pragma once

#include "game/animals/eggs/egg_object.h"

namespace game {

// The egg inside inherits the box's definition and source. A box without a definition holds a random egg.
class EggBox : public EggObject {
public:
	static Ptr<EggBox> create(const std::string& hex); // Loads the box saved in the slot.
	// Creates a new box in the slot. A record that has a source already is left as it is.
	static Ptr<EggBox> create(Ptr<EggDefinition> definition, const std::string& hex, game::EggSource source);

	std::string_view SaveKeyBase() const override { return "EggBox::"; }

	static bool IsAutoOpen() { return s_is_auto_open; }
	static void set_IsAutoOpen(bool is_auto_open) { s_is_auto_open = is_auto_open; }

private:
	void assign_attributes(game::EggSource source);

	static inline Saved<bool> s_is_auto_open{"EggBox::IsAutoOpen"};
};

} // namespace game
