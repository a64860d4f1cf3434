/*
 * Builds an animal from a save slot or from a definition, and answers for its species, home, name,
 * evolution and stale income. The definition holds the facts of the species, while stored fields
 * hold what is particular to this animal. Habitat, lineage and the offline cap are cached on first
 * use and must be refreshed when the species changes. Most changes end with an event that passes
 * shared_from_this(), so an animal must be owned by a shared pointer, as both create functions
 * ensure. Game events do not recalculate income in their listeners here; they only mark it dirty.
 */
#include "game/animals/animal.h"

#include "engine/system/languages.h"
#include "engine/values/utf8.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/enums/festival_type.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/lucky_event_timed_effect.h"
#include "game/rules/habitat_rules.h"
#include "game/text/string_cache.h"

namespace game {

// Restores an animal from its slot. The definition depends on the stored type, so the object is
// first built without one and then given the definition that matches. The source Invalid tells
// assign_attributes that nothing new is being acquired.
Ptr<Animal> Animal::create(const std::string& hex)
{
	Ptr<Animal> animal = create(nullptr, hex, AnimalSource::Invalid);
	// The stored field is read directly, because AnimalType() asks the definition and would still
	// answer Invalid here.
	animal->assign_definition(AnimalManager::get_definition(animal->m_animal_type.get()), hex);
	// A damaged save may hold a goal that no candy meets, or a cycle start that would never be reached.
	if (animal->FeedGoal() > CandyManager::NumCandyDefinitions()) animal->m_feed_goal = 0;
	if (animal->TimeOfMaturation() <= 0) animal->m_time_of_maturation.remove();
	return animal;
}

Ptr<Animal> Animal::create(Ptr<AnimalDefinition> definition, const std::string& hex,
                           game::AnimalSource source)
{
	auto animal = std::make_shared<Animal>();
	animal->add_listeners();
	animal->assign_definition(std::move(definition), hex);
	// The boost builds its keys from SaveKeyPrefix(), so it is created only after the hex has been
	// assigned.
	animal->m_feed_boost.emplace(animal->SaveKeyPrefix() + "FeedBoost");
	animal->assign_attributes(source);
	return animal;
}

void Animal::assign_definition(Ptr<game::DefinitionBase> definition, const std::string& hex)
{
	m_definition = std::dynamic_pointer_cast<AnimalDefinition>(definition);
	SaveObjectBase::assign_definition(std::move(definition), hex);
}

void Animal::assign_attributes(game::AnimalSource source)
{
	// This repair also runs for restored animals, since it comes before the early return. A source
	// that is missing or not a declared value becomes Default.
	if (AnimalSource() == AnimalSource::Invalid || !engine::is_declared(AnimalSource()))
		m_animal_source = AnimalSource::Default;
	// Only a new animal goes further. A restored one has the source Invalid, and a slot with a
	// stored type already holds an animal, whose birthday and name must not be overwritten.
	if (source == AnimalSource::Invalid || !m_definition || m_animal_type.is_stored()) return;

	m_animal_type = m_definition->AnimalType();
	m_animal_source = source;
	m_birthday = Main::Date();
	m_time_birth = Main::CurrentTime();
	set_DisplayName(AnimalManager::get_random_display_name());
	m_is_new = true;
	update_profit_and_maturation(); // The screen that presents the animal opens before its first tick.
	// Sent last, so listeners find the type, name, birth time and income already in place.
	on_animal_acquired_event(shared_from_this());
}

void Animal::destroy()
{
	m_feed_boost.reset(); // Its keys would otherwise reach the next animal in this slot.
	SaveObjectBase::destroy();
}

// ---- The species

AnimalType Animal::AnimalType() const
{
	return m_definition ? m_definition->AnimalType() : AnimalType::Invalid;
}

AnimalCategory Animal::AnimalCategory() const
{
	return m_definition ? m_definition->AnimalCategory() : AnimalCategory::Invalid;
}

AnimalEvolutionLine Animal::AnimalEvolutionLine() const
{
	return m_definition ? m_definition->AnimalEvolutionLine() : AnimalEvolutionLine::Invalid;
}

Rarity Animal::Rarity() const { return m_definition ? m_definition->Rarity() : Rarity::Invalid; }

AssetBundleType Animal::AssetBundleType() const
{
	return m_definition ? m_definition->AssetBundleType() : AssetBundleType::Invalid;
}

FestivalType Animal::FestivalType() const { return FestivalType::Invalid; }

std::vector<AnimalType> Animal::BaseTypes() const
{
	return m_definition ? m_definition->BaseTypes() : std::vector<game::AnimalType>();
}

std::string Animal::PortraitName() const { return m_definition ? m_definition->PortraitName() : ""; }
std::string Animal::DefinitionDisplayName() const { return m_definition ? m_definition->DisplayName() : ""; }
const ResourceID* Animal::WorldObjectID() const
{
	return m_definition ? &m_definition->WorldObjectID() : nullptr;
}
double Animal::MaturationBase() const { return m_definition ? m_definition->Maturation() : 0; }
double Animal::ProfitBase() const { return m_definition ? m_definition->Profit() : 0; }
bool Animal::IsBaseType() const { return m_definition && m_definition->IsBaseType(); }
bool Animal::IsHybrid() const { return m_definition && m_definition->IsHybrid(); }
bool Animal::IsGacha() const { return m_definition && m_definition->IsGacha(); }
bool Animal::IsAvailableOnDisk() const
{
	// Without a definition the answer is true, while the other yes or no questions about the
	// species answer false.
	return !m_definition || AnimalManager::is_available_on_disk(m_definition);
}

// ---- Where it lives

void Animal::cache_habitat_lineage() const
{
	// The order matters: the habitat gives the lineage, and the lineage gives the cap on offline
	// seconds. The getters call this only while their value is Invalid, so a later change of
	// species needs a direct call, as in evolve.
	m_habitat_type = HabitatManager::get_habitat_type(AnimalType());
	m_lineage_type = LineageManager::get_lineage_type(m_habitat_type);
	m_seconds_cap = ProfitManager::get_offline_seconds_cap(m_lineage_type);
}

HabitatType Animal::HabitatType() const
{
	if (m_habitat_type == HabitatType::Invalid) cache_habitat_lineage();
	return m_habitat_type;
}

HabitatCategory Animal::HabitatCategory() const { return EnumHelper::get_habitat_category(HabitatType()); }

LineageType Animal::LineageType() const
{
	if (m_lineage_type == LineageType::Invalid) cache_habitat_lineage();
	return m_lineage_type;
}

bool Animal::assign_socket_index(int32_t socket_index)
{
	if (socket_index < 0 || socket_index > HabitatManager::NUM_SOCKETS_MAX) return false;
	// False can also mean that the animal already has this socket. No event is sent then, so
	// listeners hear only of real moves.
	if (socket_index == SocketIndex()) return false;
	m_socket_index = socket_index;
	on_animal_socket_changed_event(shared_from_this());
	return true;
}

bool Animal::remove_socket_index()
{
	// An index of -1 means no socket. Removing twice is harmless: the second call returns false
	// and sends nothing.
	if (SocketIndex() == -1) return false;
	m_socket_index = -1;
	on_animal_socket_changed_event(shared_from_this());
	return true;
}

// ---- Origin, flags and name

double Animal::SecondsAlive() const { return BirthTime() > 0 ? Main::CurrentTime() - BirthTime() : 0; }

void Animal::set_favorite(bool is_favorite)
{
	// Sends its event even when the flag keeps its value, unlike set_viewed, which does nothing on
	// a second call.
	m_is_favorite = is_favorite;
	on_animal_favorite_event(shared_from_this());
}

void Animal::set_viewed()
{
	if (!IsNew()) return;
	m_is_new = false;
	on_animal_viewed_event(shared_from_this());
}

std::string Animal::DisplayNameLower() const { return engine::to_lower(DisplayName()); }

std::string Animal::DisplayName() const
{
	return m_display_name.is_stored() ? m_display_name.get() : DefinitionDisplayName();
}

// Stores the name as given, with no trimming, count or event. assign_attributes uses it for the
// first name, which must not count as a change; renaming goes through set_display_name.
void Animal::set_DisplayName(const std::string& name) { m_display_name = name; }

void Animal::set_display_name(const std::string& name_new)
{
	// The limit is in characters, but substr cuts by bytes, so the position is converted first. A
	// plain byte cut could split a character that takes several bytes in UTF-8.
	const std::string_view trimmed = engine::trimmed(name_new);
	const std::string name(
	    trimmed.substr(0, engine::byte_of_character(trimmed, AnimalManager::NAME_LENGTH_LIMIT)));
	const std::string name_old = DisplayName();
	// A name such as " A " trims to one character and is refused without notice. A name equal to
	// the one shown is refused too, so neither the counter nor the event records a change that is
	// not one.
	if (engine::count_characters(name) < 2 || name == name_old) return;

	set_DisplayName(name);
	m_num_name_changes += 1;
	on_animal_name_changed_event(shared_from_this(), name_old, name);
}

// ---- Evolution

bool Animal::is_evolvable(const Ptr<AnimalDefinition>& definition) const
{
	// The target must be in the same evolution line, strictly higher in rarity and not yet
	// acquired. The rarity test relies on the order of the enum values.
	return definition && m_definition && definition->AnimalEvolutionLine() == AnimalEvolutionLine() &&
	       Rarity() < definition->Rarity() && !AnimalManager::is_acquired(definition);
}

bool Animal::evolve(const Ptr<AnimalDefinition>& definition)
{
	if (!is_evolvable(definition)) return false;
	// Both values are kept before anything changes, because AnimalType() follows the definition
	// that is about to be replaced.
	const game::AnimalType previous = AnimalType();
	const game::HabitatType previous_habitat = HabitatType();

	m_animal_type = definition->AnimalType();
	// The same hex is passed again, so the animal keeps its slot while its species changes. The
	// type is also stored, since restoring reads it to find the definition.
	assign_definition(definition, std::string(Hex()));
	cache_habitat_lineage();
	set_dirty();
	update_profit_and_maturation();
	if (HabitatType() != previous_habitat) {
		// The old socket belongs to the previous habitat, so it is given up before a new one is
		// requested. If the habitat stays the same, the animal keeps its place. The evolved event
		// follows last, when species, income and socket are settled.
		remove_socket_index();
		HabitatManager::assign_socket(shared_from_this());
	}
	on_animal_evolved_event(shared_from_this(), previous, AnimalType());
	return true;
}

// ---- What makes the cached income stale

void Animal::add_listeners()
{
	SaveObjectBase::add_listeners();
	listen<&Animal::on_lineage_changed_listener>(LineageManager::on_lineage_changed_event);
	listen<&Animal::on_lucky_event_claimed_listener>(LuckyEventManager::on_lucky_event_claimed_event);
	// Completing, pausing and resuming share one listener because each passes a timed effect.
	// Claiming passes the lucky event itself and needs its own.
	listen<&Animal::on_lucky_event_changed_listener>(LuckyEventManager::on_lucky_event_complete_event);
	listen<&Animal::on_lucky_event_changed_listener>(LuckyEventManager::on_lucky_event_paused_event);
	listen<&Animal::on_lucky_event_changed_listener>(LuckyEventManager::on_lucky_event_unpaused_event);
	listen<&Animal::on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);
	listen<&Animal::on_profit_boost_activated_listener>(ProfitBoostManager::on_profit_boost_activated_event);
	listen<&Animal::on_profit_boost_changed_listener>(ProfitBoostManager::on_profit_boost_expired_event);
	listen<&Animal::on_profit_boost_changed_listener>(ProfitBoostManager::on_profit_boost_upgraded_event);
}

void Animal::on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event)
{
	if (lucky_event) set_dirty(lucky_event->LineageType(), lucky_event->LuckyEventType());
}

void Animal::on_lucky_event_changed_listener(const Ptr<LuckyEventTimedEffect>& timed_effect)
{
	if (timed_effect) set_dirty(timed_effect->LineageType(), timed_effect->LuckyEventType());
}

void Animal::on_player_level_changed_listener()
{
	// The player level matters to this cached profit only while a feed boost is active, so
	// otherwise the cache is kept.
	if (IsFeedBoostActive()) set_dirty_profit();
}

void Animal::on_profit_boost_activated_listener(game::LineageType lineage_type, ProfitBoostSource)
{
	on_profit_boost_changed_listener(lineage_type);
}

void Animal::on_profit_boost_changed_listener(game::LineageType lineage_type)
{
	// A boost for another lineage leaves this animal's profit alone. LineageType() fills its cache
	// if needed, so this also works before anything else has asked for the lineage.
	if (lineage_type == LineageType()) set_dirty_profit();
}

} // namespace game
