// An egg, on the board or on its way to the hatch screen.
#pragma once

#include "game/animals/eggs/egg_object.h"
#include "game/base/saved_time.h"
#include "game/enums/acceleration_type.h"

namespace game {

class Animal;

// The saved record of an egg; EggManager creates and owns them. A new egg is ready to hatch: it has to wait
// only once start_incubation() was called. Times are seconds of the game clock.
class Egg : public EggObject, public std::enable_shared_from_this<Egg> {
public:
	static Ptr<Egg> create(const std::string& hex); // Loads the egg saved in the slot.
	// Creates a new egg in the slot. A record that has an egg type already is left as it is.
	static Ptr<Egg> create(Ptr<EggDefinition> definition, const std::string& hex, game::EggSource source);

	std::string_view SaveKeyBase() const override { return "Egg::"; }

	// ---- Looks. The names of pictures are empty without a definition.
	std::string DisplayName() const;
	float RarityAverage() const;
	std::string SpriteName() const { return Definition() ? Definition()->SpriteName() : ""; }
	std::string TextureNameBottom() const { return Definition() ? Definition()->TextureNameBottom() : ""; }
	std::string TextureNameTop() const { return Definition() ? Definition()->TextureNameTop() : ""; }
	std::string TextureNameWhole() const { return Definition() ? Definition()->TextureNameWhole() : ""; }

	// ---- Incubation
	bool start_incubation(); // Returns false if it was started before.
	bool IsIncubating() const { return !IsReadyToHatch() && TimeHatch() > 0; }
	bool IsReadyToHatch() const;
	double TimeHatch() const { return m_time_hatch - m_seconds_accelerated; } // Not above 0 before the start.
	void set_TimeHatch(double time) { m_time_hatch = time; }                  // Without the acceleration.
	double SecondsIncubateDuration() const;
	double SecondsRemaining() const; // The whole duration before the start.

	// ---- Acceleration. Both forms return false for a ready egg, and for a video that is not available.
	bool accelerate_hatch(game::AccelerationType type);
	bool accelerate_hatch(game::AccelerationType type, double seconds);
	game::AccelerationType AccelerationType() const { return m_acceleration_type; } // Of the last one.
	void set_AccelerationType(game::AccelerationType type) { m_acceleration_type = type; }
	double SecondsAccelerated() const { return m_seconds_accelerated; }
	void set_SecondsAccelerated(double seconds) { m_seconds_accelerated = seconds; }
	int32_t NumVideosWatched() const { return m_num_videos_watched; }
	void set_NumVideosWatched(int32_t count) { m_num_videos_watched = count; }
	bool IsIncentAvailable() const;
	bool is_incent_available(std::string& message) const;

	// ---- Hatching. Draws a species and creates its animal, or hands out the owned one as a duplicate.
	// Returns false, and the egg stays, if it is not ready or no animal can hatch. The listeners of
	// on_egg_hatched_event remove the egg.
	bool hatch();
	bool hatch(Ptr<Animal>& animal, bool& is_duplicate);

	static inline engine::Event<const Ptr<Egg>&> on_egg_accelerated_event;
	static inline engine::Event<const Ptr<Egg>&> on_egg_acquired_event;
	static inline engine::Event<const Ptr<Egg>&, const Ptr<Animal>&, bool /*duplicate*/> on_egg_hatched_event;
	static inline engine::Event<const Ptr<Egg>&> on_egg_incubation_event;

private:
	void assign_attributes(game::EggSource source);

	SavedTime m_time_hatch{this, "TimeHatch", within([this] { return SecondsIncubateDuration(); })};
	Saved<double> m_seconds_accelerated{this, "SecondsAccelerated", 0, {.min = 0}};
	Saved<game::AccelerationType> m_acceleration_type{this, "AccelerationType", game::AccelerationType::None};
	Saved<int32_t> m_num_videos_watched{this, "NumVideos", 0, {.min = 0}};
};

} // namespace game
