/*
 * Takes an egg from its slot record through incubation and acceleration to the animal it yields.
 * No ready flag is stored: readiness is worked out on each call from the saved hatch time, the
 * saved acceleration and the game clock. Starting, accelerating and hatching each fire an event,
 * through which EggManager restarts its wait or removes the egg. The events pass
 * shared_from_this(), so an egg must be owned by a Ptr before these methods run.
 */
#include "game/animals/eggs/egg.h"

#include "engine/content/texts.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/app/main.h"
#include "game/economy/player/perk_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/animal_type.h"
#include "game/rules/rarity_rules.h"
#include "game/rules/source_rules.h"
#include "game/text/string_cache.h"

namespace game {

using hadrix::ABVariables;

static constexpr double TIME_NOT_STARTED = -1;
static constexpr double SECONDS_WITHOUT_DEFINITION = 365 * 24 * 60 * 60;

Ptr<Egg> Egg::create(const std::string& hex)
{
	Ptr<Egg> egg = create(nullptr, hex, EggSource::Invalid);
	egg->load_definition();
	return egg;
}

Ptr<Egg> Egg::create(Ptr<EggDefinition> definition, const std::string& hex, game::EggSource source)
{
	auto egg = std::make_shared<Egg>();
	egg->assign_definition(std::move(definition), hex);
	egg->assign_attributes(source);
	return egg;
}

void Egg::assign_attributes(game::EggSource source)
{
	// Runs before the guard, so a loaded record without a source gets Default too.
	if (EggSource() == EggSource::Invalid) set_EggSource(EggSource::Default);
	if (source == EggSource::Invalid || !Definition() || IsTypeSaved()) return;
	save_definition();
	set_EggSource(source);
	m_time_hatch = TIME_NOT_STARTED;
	on_egg_acquired_event(shared_from_this());
}

std::string Egg::DisplayName() const
{
	return Definition() ? Definition()->DisplayName() : StringCache::ERROR_TODO;
}

float Egg::RarityAverage() const { return EnumHelper::get_average(RarityMin(), RarityMax()); }

// ---- Incubation

bool Egg::start_incubation()
{
	if (TimeHatch() > 0) return false;
	const double seconds_saved = PerkManager::get_total_value(PerkType::EggIncubationDuration, *this);
	// At time 1000, a duration of 600 with 60 seconds saved gives 1540. A negative perk total
	// counts as 0 and can't lengthen the wait.
	m_time_hatch = Main::CurrentTime() + SecondsIncubateDuration() - std::max(0.0, seconds_saved);
	on_egg_incubation_event(shared_from_this());
	return true;
}

bool Egg::IsReadyToHatch() const
{
	if (EggSource() == EggSource::Product || TimeHatch() <= 0 || SecondsRemaining() <= 0) return true;
	// Acceleration worth the whole duration is enough by itself, whatever the clock says.
	return SecondsAccelerated() >= SecondsIncubateDuration();
}

double Egg::SecondsIncubateDuration() const
{
	if (!Definition()) return SECONDS_WITHOUT_DEFINITION;
	if (!EnumHelper::is_tutorial(EggSource())) return Definition()->IncubateDuration();
	return IsHybrid() ? ABVariables::TUTORIAL_EGG_INCUBATION_DURATION_HYBRID.Value()
	                  : ABVariables::TUTORIAL_EGG_INCUBATION_DURATION.Value();
}

double Egg::SecondsRemaining() const
{
	if (TimeHatch() <= 0) return SecondsIncubateDuration() - SecondsAccelerated();
	return std::max(0.0, TimeHatch() - Main::CurrentTime());
}

// ---- Acceleration

bool Egg::accelerate_hatch(game::AccelerationType type)
{
	switch (type) {
	case AccelerationType::Product:
	// Passing all that remains moves TimeHatch() to the present: with a hatch time of 1540 at
	// 1200, 340 seconds are added and 1540 - 340 is 1200.
	case AccelerationType::Reward: return accelerate_hatch(type, SecondsRemaining());
	case AccelerationType::Video:
		return accelerate_hatch(type, ABVariables::EGG_VIDEO_ACCELERATION_SECONDS.Value());
	default: return accelerate_hatch(type, 0);
	}
}

bool Egg::accelerate_hatch(game::AccelerationType type, double seconds)
{
	const bool is_video = type == AccelerationType::Video;
	// An egg whose incubation was not started counts as ready, so it is refused here as well.
	if ((is_video && !IsIncentAvailable()) || IsReadyToHatch()) return false;
	m_acceleration_type = type;
	m_seconds_accelerated += seconds;
	if (is_video) m_num_videos_watched += 1;
	on_egg_accelerated_event(shared_from_this());
	return true;
}

bool Egg::IsIncentAvailable() const
{
	std::string message;
	return is_incent_available(message);
}

bool Egg::is_incent_available(std::string& message) const
{
	message.clear();
	if (!Definition()) return false;
	if (NumVideosWatched() < Definition()->NumAccelerationVideos())
		return EggManager::is_incent_available(message);
	message = engine::Texts::get("ERROR_EGG_VIDEO_LIMIT");
	return false;
}

// ---- Hatching

bool Egg::hatch()
{
	Ptr<Animal> animal;
	bool is_duplicate = false;
	return hatch(animal, is_duplicate);
}

bool Egg::hatch(Ptr<Animal>& animal, bool& is_duplicate)
{
	// Reset before the first return, so a failed call never leaves the caller an old animal.
	animal.reset();
	is_duplicate = false;
	if (!IsReadyToHatch()) return false;
	// Keeps the egg alive while listeners of the event remove it.
	const Ptr<Egg> self = shared_from_this();
	const AnimalType animal_type = EggManager::get_animal_type_to_hatch(self);
	if (animal_type == AnimalType::Invalid) return false;

	animal = AnimalManager::get_animal(animal_type);
	// Has to be read before create_animal(), after which a new animal would look owned.
	is_duplicate = bool(animal);
	if (!animal) animal = AnimalManager::create_animal(animal_type, AnimalSource::EggHatch);
	if (!animal) return false;
	on_egg_hatched_event(self, Ptr<Animal>(animal), is_duplicate);
	return true;
}

} // namespace game
