// The running game in each of its languages: the choice of one, and the room that its texts need.
#include "app/samples.h"
#include "app/shots.h"
#include "engine/content/resources.h"
#include "engine/content/templates.h"
#include "engine/content/texts.h"
#include "engine/core/loop.h"
#include "engine/render/look.h"
#include "engine/render/text_layout.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "game/cloud/ui/screen_cloud_patch.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/hud/toasts/toast_base.h"
#include "game/ui/widgets/widget_button.h"
#include "tests/game/hud/hud_fixture.h"
#include "tests/game/text/text_tables.h"
#include "tests/support/festival.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <filesystem>
#include <set>
#include <string>
#include <vector>

using namespace hud_test;
using engine::SceneObject;
using engine::Texts;
using engine::UILabel;

TEST_CASE("a first start takes the device's language, and later starts keep it")
{
	const struct {
		const char *locale, *name, *code;
	} cases[] = {{"de_AT.UTF-8", "German", "de"},
	             {"nn_NO", "Norwegian", "nb"},
	             {"zh_TW.UTF-8", "Chinese (Traditional)", "zh-Hant"},
	             {"zh_CN.UTF-8", "Chinese (Simplified)", "zh-Hans"},
	             {"fi_FI.UTF-8", "English", "en"}};
	for (const auto& c : cases) {
		GameFolder folder;
		for (const char* const locale : {c.locale, "fr_FR"})
			folder.play([&] {
				setenv("LC_ALL", locale, /*overwrite=*/1);
				wait_for_map();
				CHECK(UIManager::Language() == c.name);
				CHECK(Texts::language() == c.code);
			});
	}
}

TEST_CASE("a change of language rewrites the HUD and its numbers")
{
	play_at_habitat([] {
		CurrencyManager::add_amount(CurrencyType::Soft, 123'000, CurrencySource::DailyReward);
		run_for(3);
		REQUIRE(texts_of(HUD::Top()).find("$123,") != std::string::npos);
		UIManager::set_Language("German");
		run_for(2.5);
		CHECK(texts_of(HUD::Top()).find("$123.") != std::string::npos);
		CHECK(texts_of(HUD::Bottom()).find("Karte") != std::string::npos);
	});
}

// ---- Measuring labels

namespace {

constexpr float SMALLEST_PART = 0.6f; // A text may shrink to this part of its authored size.
constexpr float SMALLEST_SIZE = 20;   // units; smaller letters are hard to read
constexpr float SLACK = 4;            // units by which a text may cross an edge

// Returns the rectangle of the label's letters in the local space of `space`.
engine::Rect letters_in(const UILabel& label, const SceneObject& space)
{
	const engine::TextLayout& layout = label.layout();
	float left = layout.letters().front().x;
	for (const auto& letter : layout.letters()) left = std::min(left, letter.x);
	const auto place = [&](float x, float y) {
		const engine::Vec2 local = label.local_center() + engine::Vec2{x, y};
		return space.world().apply_inverse(label.object().world().apply({local.x, local.y, 0})).xy();
	};
	const engine::Vec2 low = place(left, layout.letters().back().y);
	const engine::Vec2 high =
	    place(left + layout.size().x, layout.letters().front().y + 0.7f * layout.letter_size());
	return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Returns how far the rectangles overlap on each axis; negative if they are apart.
engine::Vec2 overlap(const engine::Rect& a, const engine::Rect& b)
{
	return {std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x),
	        std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y)};
}

// Returns the nearest drawn ancestor on which the middle of the text lies, such as its card or button.
const engine::UIWidget* background_of(const UILabel& label)
{
	for (const engine::UIWidget* above = label.above(); above; above = above->above()) {
		const engine::Rect letters = letters_in(label, above->object());
		const engine::Vec2 middle{letters.x + letters.width / 2, letters.y + letters.height / 2};
		if (above->is_drawn() && above->rect().contains(middle)) return above;
	}
	return nullptr;
}

class LabelChecker {
public:
	LabelChecker()
	{
		const TextTable translated = read_text_table(Texts::language());
		for (const auto& [key, text] : read_text_table("en"))
			if (translated.contains(key) && !key.starts_with("CANDY_") && !key.starts_with("ANIMAL_NAME"))
				m_english.insert(text);
		for (const auto& [key, text] : translated) m_english.erase(text);
	}

	// Checks every visible label within the object. Each fault is reported once.
	void measure(const std::string& name, const SceneObject& object)
	{
		std::vector<UILabel*> labels = object.all_in_children<UILabel>(/*with_inactive=*/false);
		const ScreenBase* const support_tool = ScreenManager::get<ScreenCloudPatch>(); // English only
		std::erase_if(labels, [&](const UILabel* label) {
			if (support_tool && label->object().is_within(support_tool->object())) return true;
			return label->letter_count() == 0 || label->total_alpha() < 0.5f ||
			       label->object().world().scale.x < 1e-6f;
		});
		const std::vector<WidgetButton*> buttons =
		    object.all_in_children<WidgetButton>(/*with_inactive=*/false);
		for (const UILabel* const label : labels) {
			std::string fault = m_english.contains(label->text()) ? "is still English" : misfit_of(*label);
			if (fault.empty()) fault = collision_of(*label, labels, buttons);
			if (!fault.empty() && m_reported.insert(label->text()).second)
				FAIL_CHECK(Texts::language() << ", " << name << ": \"" << label->text() << "\" " << fault);
		}
	}

private:
	static std::string misfit_of(const UILabel& label)
	{
		const engine::TextLayout& layout = label.layout();
		if (layout.is_cut()) return "is cut";
		const float full = label.font_size() > 0 ? label.font_size() : layout.style()->size;
		// Russian has no shorter way to write the millions that an animal earns in a minute.
		const float smallest = label.text().ends_with("млн/мин") ? 19 : SMALLEST_SIZE;
		if (layout.letter_size() < std::min(full, std::max(full * SMALLEST_PART, smallest)) - 0.01f)
			return "shrinks from " + std::to_string(int(full)) + " to " +
			       std::to_string(int(layout.letter_size()));

		// A toast is read in passing, so a scaled card must not make its letters smaller either.
		if (const auto toast = label.object().in_parents<ToastBase>()) {
			const float scale = label.object().world().scale.x / toast->object().world().scale.x;
			if (layout.letter_size() * scale < SMALLEST_SIZE - 0.01f)
				return "is only " + std::to_string(int(layout.letter_size() * scale)) + " high on its toast";
		}

		if (const engine::UIWidget* const background = background_of(label)) {
			const engine::Rect letters = letters_in(label, background->object());
			const engine::Vec2 inside = overlap(letters, background->rect());
			if (inside.x < letters.width - SLACK) return "is wider than its background";
			if (layout.line_count() > 1 && inside.y < letters.height - SLACK)
				return "is higher than its background";
		}
		return {};
	}

	// Only neighbours on the same background count: anything else may cover the label on purpose.
	static std::string collision_of(const UILabel& label, const std::vector<UILabel*>& labels,
	                                const std::vector<WidgetButton*>& buttons)
	{
		const engine::UIWidget* const background = background_of(label);
		const engine::Rect own = letters_in(label, label.object());
		for (const UILabel* const other : labels) {
			if (other->panel() != label.panel() || other->text() == label.text()) continue;
			const engine::Vec2 shared = overlap(own, letters_in(*other, label.object()));
			if (shared.x > SLACK && shared.y > SLACK && background_of(*other) == background)
				return "runs into \"" + other->text() + "\"";
		}
		for (const WidgetButton* const button : buttons) {
			const auto face = button->object().get<engine::UIWidget>();
			if (!face || face->panel() != label.panel() || label.object().is_within(button->object()))
				continue;
			if (!background || !button->object().is_within(background->object())) continue;
			const engine::Vec2 shared = overlap(letters_in(label, button->object()), face->rect());
			if (shared.x > 0 && shared.y > 0) return "runs into a button";
		}
		return {};
	}

	// Texts that the current language words differently. Animals keep their names, and some are named after a
	// candy.
	std::set<std::string> m_english;
	std::set<std::string> m_reported;
};

// The store's sheet and the adverts are measured as they are authored.
void measure_templates(LabelChecker& checker)
{
	engine::UIRoot& root = *engine::Loop::current().root().in_children<engine::UIRoot>();
	for (const std::string& path : engine::content_files("", ".xml")) {
		const std::string name = std::filesystem::path(path).stem();
		const bool is_view = path.starts_with("store/") || path.starts_with("house_ads/");
		if (!engine::Templates::exists(name) || !std::isupper(name[0]) || !is_view) continue;
		SceneObject& object = engine::Templates::instantiate(name, root.object());
		object.set_active(true);
		run_for(0.6);
		checker.measure(name, object);
		object.destroy();
	}
}

// Puts each text of the tutorials into the owl's speech bubble, with a long name for its placeholder.
void measure_speeches(LabelChecker& checker)
{
	engine::UIRoot& root = *engine::Loop::current().root().in_children<engine::UIRoot>();
	SceneObject& speech = engine::Templates::instantiate("speech", root.object());
	speech.set_active(true);
	run_for(0.6);
	UILabel& label = *speech.in_children<UILabel>();
	for (const auto& [key, text] : read_text_table("en")) {
		if (!key.starts_with("TUTORIAL_")) continue;
		const bool is_heading = key.ends_with("_HEADING");
		label.set_style(is_heading ? "strong" : "body");
		label.set_font_size(is_heading ? 38 : 30);
		label.set_text(Texts::format(key, {Texts::get("DISPLAY_NAME_HABITAT_TYPE_GRASSLAND_MEADOW")}));
		run_for(0.01);
		checker.measure(key, speech);
	}
	speech.destroy();
}

// With `is_english_first`, every piece has been shown in English before, and must not keep those texts.
void measure_samples(const std::string& language, bool is_english_first = false)
{
	GameFolder().play([&] {
		start_with_festivals();
		Sample::write_save();
		run_to_habitat();
		Sample::prepare_state();
		if (is_english_first) Shots::show_each([](const std::string&) {});
		UIManager::set_Language(language);
		REQUIRE(UIManager::Language() == language);
		// While a new level waits, the habitat shows a button for it.
		CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_needed(), CurrencySource::Debug);
		run_for(2);
		LabelChecker checker;
		Shots::show_each(
		    [&](const std::string& name) { checker.measure(name, engine::Loop::current().root()); });
		measure_templates(checker);
		measure_speeches(checker);
	});
}

} // namespace

// One case for each language keeps every case well within its time limit.
TEST_CASE("every label fits in English") { measure_samples("English"); }
TEST_CASE("every label fits in German") { measure_samples("German"); }
TEST_CASE("every label fits in Russian") { measure_samples("Russian"); }
TEST_CASE("every label fits in Japanese") { measure_samples("Japanese", /*is_english_first=*/true); }
TEST_CASE("every label fits in Spanish") { measure_samples("Spanish"); }
TEST_CASE("every label fits in French") { measure_samples("French"); }
TEST_CASE("every label fits in Italian") { measure_samples("Italian"); }
TEST_CASE("every label fits in Dutch") { measure_samples("Dutch"); }
TEST_CASE("every label fits in Norwegian") { measure_samples("Norwegian"); }
TEST_CASE("every label fits in Portuguese") { measure_samples("Portuguese"); }
TEST_CASE("every label fits in Swedish") { measure_samples("Swedish"); }
TEST_CASE("every label fits in Korean") { measure_samples("Korean"); }
TEST_CASE("every label fits in Simplified Chinese") { measure_samples("Chinese (Simplified)"); }
TEST_CASE("every label fits in Traditional Chinese") { measure_samples("Chinese (Traditional)"); }
