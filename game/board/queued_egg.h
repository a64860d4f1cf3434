// An egg that waits for a place on the board.
#pragma once

#include "game/animals/eggs/egg_definition.h"
#include "game/board/queued_object.h"
#include "game/enums/egg_source.h"

#include <optional>

namespace game {

class QueuedEgg : public QueuedObject {
public:
	// The first overload loads the entry saved at `position`; the second creates a new entry there.
	static std::shared_ptr<QueuedEgg> create(int32_t position);
	static std::shared_ptr<QueuedEgg> create(std::shared_ptr<EggDefinition> definition, int32_t position,
	                                         EggSource source);

	std::string_view SaveKeyBase() const override { return "QueuedEgg::"; }
	void cache_values() override { m_cached = {EggType(), Source()}; }
	void set_priority(int32_t position) override;
	// Saves the cached values at a position that holds those of `previous`; equal ones are not written.
	void save_over(const QueuedEgg& previous);

	game::EggType EggType() const { return m_egg_type; }
	EggSource Source() const { return m_source; } // the source it was queued with
	const std::shared_ptr<EggDefinition>& Definition() const { return m_definition; }

private:
	Saved<game::EggType> m_egg_type{this, "EggType", game::EggType::Invalid};
	Saved<EggSource> m_source{this, "EggSource", EggSource::Invalid};
	std::shared_ptr<EggDefinition> m_definition;
	std::optional<std::pair<game::EggType, EggSource>> m_cached;
};

} // namespace game
