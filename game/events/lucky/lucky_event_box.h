// A box on the board that holds a lucky event.
#pragma once

#include "game/board/board_object.h"
#include "game/enums/lucky_event_source.h"
#include "game/enums/lucky_event_type.h"
#include "game/util/ptr.h"

namespace game {

class LuckyEventDefinition;

// A loaded box whose kind is no longer defined has no definition, and opens into a random event.
class LuckyEventBox : public BoardObject {
public:
	static constexpr const char* SAVE_KEY_BASE = "LuckyEventBox::";

	// The first overload loads the box saved in slot `hex`; the second creates a new box there.
	static Ptr<LuckyEventBox> create(const std::string& hex);
	static Ptr<LuckyEventBox> create(Ptr<LuckyEventDefinition> definition, const std::string& hex,
	                                 game::LuckyEventSource source);

	std::string_view SaveKeyBase() const override { return SAVE_KEY_BASE; }
	void destroy() override; // also clears the definition
	void assign_definition(Ptr<game::DefinitionBase> definition, const std::string& hex = {}) override;
	int32_t Level() const override { return -1; }

	const Ptr<LuckyEventDefinition>& Definition() const { return m_definition; }
	game::LuckyEventSource LuckyEventSource() const { return m_lucky_event_source; }
	game::LuckyEventType LuckyEventType() const;
	bool IsDeluxe() const;

private:
	void assign_attributes(game::LuckyEventSource source); // does not overwrite saved values

	Saved<bool> m_is_deluxe{this, "IsDeluxe"};
	Saved<game::LuckyEventType> m_lucky_event_type{this, "LuckyEventType", game::LuckyEventType::Invalid};
	Saved<game::LuckyEventSource> m_lucky_event_source{this, "LuckyEventSource",
	                                                   game::LuckyEventSource::Invalid};
	Ptr<LuckyEventDefinition> m_definition;
};

} // namespace game
