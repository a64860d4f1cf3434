// Screenshot samples of the fly-offs whose picture or text comes from code.
#include "app/samples.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/flyoff_egg.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/economy/ui/flyoff_currency.h"
#include "game/enums/egg_type.h"
#include "game/events/lucky/ui/flyoff_lucky_event.h"
#include "game/habitat_ui/habitat/flyoff_animal_info.h"
#include "game/habitat_ui/habitat/flyoff_text_up_maturation.h"
#include "game/hud/flyoffs/flyoff_base.h"
#include "game/hud/flyoffs/flyoff_texts.h"
#include "game/quests/ui/flyoff_quest_complete.h"

namespace game {

using engine::SceneObject;

// Gives fly-offs the picture or text that they would otherwise lack. Each sample here passes null
// for its arguments and does its work in a fill function, which runs once the piece is shown. All
// but the text ones go through carry(), which needs a FlyoffBase on the piece and hands it the
// data; the text ones write to their label directly.
static void carry(SceneObject& piece, const engine::Value& data) { piece.get<FlyoffBase>()->populate(data); }

// The six candy fly-offs share one registration, and so all carry candy definition 3.
static const SampleOfEach<FlyoffCandy, FlyoffCandyProduct, FlyoffCandyQueue, FlyoffCandyQuickBuy,
                          FlyoffCandyUpgrade, FlyoffCandyVideo>
    s_candies{nullptr, [](SceneObject& piece) { carry(piece, CandyManager::get_definition(3)); }};

static const SampleOfEach<FlyoffEgg, FlyoffEggQueue> s_eggs{
    nullptr, [](SceneObject& piece) {
	    carry(piece, EggManager::get_definition(EggType::Basic_01_05, AnimalCategory::Invalid));
    }};

// Hybrid eggs have a lookup of their own that takes no egg type, so they cannot share the sample
// above.
static const SampleOfEach<FlyoffEggHybrid, FlyoffEggHybridQueue> s_hybrid_eggs{
    nullptr, [](SceneObject& piece) { carry(piece, EggManager::get_definition_hybrid()); }};

// The data is the bare animal type, so no tiger has to be owned.
static const Sample s_animal{FlyoffAnimalInfo::CLASS_NAME, nullptr,
                             [](SceneObject& piece) { carry(piece, AnimalType::Tiger); }};

// A bare tier is enough here too, so no quest has to be completed.
static const Sample s_quest{FlyoffQuestComplete::CLASS_NAME, nullptr,
                            [](SceneObject& piece) { carry(piece, TierType::Silver); }};

static const SampleOfEach<FlyoffMergeCombo, FlyoffTextDown, FlyoffTextUp, FlyoffTextUpCurrency,
                          FlyoffTextUpCurrencyBox, FlyoffTextUpLuckyEvent, FlyoffTextUpMaturation,
                          FlyoffTextUpMaturationFeedBoost>
    s_texts{nullptr, [](SceneObject& piece) {
	            // Inactive children are searched as well, so a label that is switched off is still
	            // found. The result is used unchecked, so each class listed here must have a label
	            // beneath it.
	            piece.in_children<engine::UILabel>(/*with_inactive=*/true)->set_text("+1,250");
	            // The price of a candy lies beneath popups, and so beneath the backdrop of its picture.
	            if (const auto panel = piece.get<engine::UIPanel>()) panel->set_depth(int(FlyoffDepth::UI));
            }};

} // namespace game
