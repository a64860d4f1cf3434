// A candy that waits for a place on the board.
#pragma once

#include "game/board/candy_definition.h"
#include "game/board/queued_object.h"
#include "game/enums/candy_source.h"

#include <optional>

namespace game {

class QueuedCandy : public QueuedObject {
public:
	// The first overload loads the entry saved at `position`; the second creates a new entry there.
	static std::shared_ptr<QueuedCandy> create(int32_t position);
	static std::shared_ptr<QueuedCandy> create(std::shared_ptr<CandyDefinition> definition, int32_t position,
	                                           CandySource source);

	std::string_view SaveKeyBase() const override { return "QueuedCandy::"; }
	void cache_values() override { m_cached = {Level(), Source()}; }
	void set_priority(int32_t position) override;
	// Saves the cached values at a position that holds those of `previous`; equal ones are not written.
	void save_over(const QueuedCandy& previous);

	int32_t Level() const { return m_level; }
	CandySource Source() const { return m_source; } // the source it was queued with
	game::CandyType CandyType() const { return game::CandyType::Default; }
	const std::shared_ptr<CandyDefinition>& Definition() const { return m_definition; }

private:
	Saved<int32_t> m_level{this, "Level"};
	Saved<CandySource> m_source{this, "CandySource", CandySource::Invalid};
	std::shared_ptr<CandyDefinition> m_definition;
	std::optional<std::pair<int32_t, CandySource>> m_cached;
};

} // namespace game
