#include "game/animals/eggs/ui/screen_egg_info.h"

#include "engine/ui/label.h"
#include "engine/ui/layout/grid.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_lists.h"

#include <algorithm>

namespace game {

void ScreenEggInfo::show(const Arguments& arguments)
{
	if (arguments.size() >= 2) invoke_show(QuibHelper::get<Egg>(arguments), arguments);
}

void ScreenEggInfo::invoke_show(Ptr<Egg> egg, const Arguments& arguments)
{
	m_egg = std::move(egg);
	ScreenBase::show(arguments);
}

bool ScreenEggInfo::IsEggIdle() const { return m_egg && !m_egg->IsIncubating() && !m_egg->IsReadyToHatch(); }

void ScreenEggInfo::on_show_start()
{
	ScreenBase::on_show_start();
	if (!m_egg) return dismiss(UISource::NullReference);

	AnimalManager::Definitions species =
	    AnimalManager::get_definitions(EggManager::get_candidate_animal_types(m_egg));
	std::ranges::stable_sort(species, {}, &AnimalDefinition::Rarity);
	const List<WidgetAnimalInfo> cards{m_widget_animal_info_center, m_widget_animal_info_00,
	                                   m_widget_animal_info_01};
	UIHelper::populate_each(cards, species);
	UIHelper::set_loc(m_label_count, "PHRASE_PLUS_MORE",
	                  engine::ValueList{std::max(1, int32_t(species.size()) - int32_t(cards.size()))});
	UIHelper::reposition(m_grid);
}

} // namespace game
