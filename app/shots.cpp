#include "app/shots.h"

#include "app/program.h"
#include "app/samples.h"
#include "engine/content/resources.h"
#include "engine/content/templates.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/main_thread.h"
#include "engine/core/random.h"
#include "engine/render/screen.h"
#include "engine/system/files.h"
#include "engine/ui/root.h"
#include "engine/ui/shot.h"
#include "engine/values/date.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/services/session/network_state_manager.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/toasts/toast_base.h"
#include "game/hud/toasts/toaster.h"
#include "game/save/save_system.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/util/class_tests.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>

namespace game {

using engine::Loop;
using engine::SceneObject;
using engine::Templates;

static bool is_piece(std::string_view name, std::string_view base)
{
	return Templates::exists(name) && QuibHelper::is_assignable(name, base);
}
static bool is_screen(std::string_view name) { return is_piece(name, UIBase::CLASS_NAME_SCREEN); }
static bool is_popup(std::string_view name) { return is_piece(name, UIBase::CLASS_NAME_POPUP); }
static bool is_toast(std::string_view name) { return is_piece(name, ToastBase::CLASS_NAME); }
static bool is_tutorial(std::string_view name) { return is_piece(name, UIBase::CLASS_NAME_TUTORIAL); }

static bool needs_game(const std::string& name)
{
	return is_screen(name) || is_popup(name) || is_toast(name) || is_tutorial(name) ||
	       Sample::has_function(name);
}

// ---- The running game

static engine::UIRoot& start_game()
{
	Sample::write_save();
	Program::start();
	Sample::run_until(&Program::advance_to_habitat);
	Sample::prepare_state();
	return *Loop::current().root().in_children<engine::UIRoot>();
}

static bool draw(engine::UIRoot& root, const std::string& path)
{
	constexpr int FACTOR = engine::Screen::SHOT_OVERSAMPLING;
	engine::Screen screen(720 * FACTOR, 1280 * FACTOR);
	screen.has_letter_box = true;
	for (int frame = 0; frame < 4; ++frame)
		root.draw_panels(screen); // Lets pictures reach their final scale.
	root.draw_frame(screen);
	return screen.save_picture(path, FACTOR);
}

static void fill(const std::string& name, SceneObject& piece)
{
	if (const Sample::Fill function = Sample::fill_of(name)) function(piece);
}

static bool s_is_any_missing = false; // true once a piece was drawn without being shown

static void warn_unless_shown(const std::string& name, bool is_shown)
{
	if (is_shown) return;
	s_is_any_missing = true;
	engine::log_warning(name + " has nothing to show in the sample game.");
}

static void show_screen_or_popup(const std::string& name, const Shots::Look& look)
{
	UITemplateManager::register_dormant(name); // in case the registry lacks it
	if (is_screen(name))
		ScreenManager::show(name, Sample::arguments_of(name));
	else
		PopupManager::show(name, Sample::arguments_of(name));
	while (ScreenManager::IsInstantiating()) Sample::run_for(0.1); // Some screens load on another thread.
	const auto shown = [&]() -> UIBase* {
		if (is_screen(name)) return ScreenManager::is_active(name) ? ScreenManager::get(name) : nullptr;
		return PopupManager::is_active(name) ? PopupManager::get_active() : nullptr;
	};
	Sample::run_for(1);
	if (shown()) fill(name, shown()->object());
	Sample::run_for(1);
	if (is_screen(name) && !ScreenManager::is_idle(name)) Sample::run_for(1.5); // a long entrance
	warn_unless_shown(name, shown());
	look(name);
	PopupManager::dismiss_all();
	Sample::run_for(1);
}

// A toast that the toaster does not hold is put where those of the right edge stand.
static ToastBase& get_toast(const std::string& name)
{
	if (ToastBase* const toast = HUD::Toaster()->get(name)) return *toast;
	SceneObject& place = Templates::instantiate("sample_toast_place", HUD::Toaster()->object());
	place.set_active(true);
	ToastBase& toast = *Templates::instantiate(name, place).get<ToastBase>();
	toast.setup();
	return toast;
}

static void show_toast(const std::string& name, const Shots::Look& look)
{
	Sample::arguments_of(name); // A toast takes no arguments, but its sample gives it something to say.
	ToastBase& toast = get_toast(name);
	HUD::Toaster()->dismiss_all(UISource::DebugMenu);
	Sample::run_for(0.5);
	toast.show();
	fill(name, toast.object());
	Sample::run_for(0.45); // Its first test for relevance follows half a second after it is shown.
	warn_unless_shown(name, toast.IsShowing());
	look(name);
	toast.dismiss(UISource::DebugMenu);
	Sample::run_for(1);
}

// The sample arranges the situation and may show the step itself.
static void show_tutorial(const std::string& name, const Shots::Look& look)
{
	SaveSystem::set_bool(TutorialManager::get_save_key(name), false);
	Sample::arguments_of(name);
	TutorialManager::show(name);
	Sample::run_for(1.7); // until its hand has come and, in a drag, is on its way
	if (TutorialBase* const step = TutorialManager::get_active()) fill(name, step->object());
	warn_unless_shown(name, TutorialManager::is_active(name));
	look(name);
}

static void show_widget(const std::string& name, const Shots::Look& look)
{
	Sample::arguments_of(name);
	engine::Ref<SceneObject> backdrop;
	if (Sample::fill_of(name)) {
		backdrop = &Templates::instantiate("sample_backdrop", PopupManager::Data()->object());
		backdrop->set_active(true);
		SceneObject& widget = Templates::instantiate(name, *backdrop);
		fill(name, widget);
		widget.set_active(true);
	}
	Sample::run_for(1.5);
	look(name);
	if (backdrop) backdrop->destroy();
}

void Shots::show(const std::string& name, const Look& look)
{
	Toaster::set_IsUnlocked(false); // Toasts would cover the titles of pages.
	if (is_screen(name) || is_popup(name)) return show_screen_or_popup(name, look);
	if (is_toast(name)) return show_toast(name, look);
	is_tutorial(name) ? show_tutorial(name, look) : show_widget(name, look);
}

// ---- What is asked for

// Lets pictures from before and after a change be compared: without a change, they are equal.
static void make_repeatable()
{
	engine::Random::global().set_seed(1);
	engine::set_lockstep(true);
	engine::Date::set_utc_now(engine::Date::parse("2027-01-04T08:00:00"));
	Loop::current().on_events_event.add<+[] {
		engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(Loop::current().time().unscaled_delta));
	}>();
}

bool Shots::save(const std::string& name, const std::string& path)
{
	make_repeatable();
	hadrix::FrameworkSettings::Instance().m_time_servers.clear(); // Keeps the game offline.
	if (!needs_game(name)) return engine::save_shot(name, path);
	engine::UIRoot& root = start_game();
	bool is_saved = false;
	show(name, [&](const std::string&) { is_saved = draw(root, path); });
	Loop::current().close();
	return is_saved && !s_is_any_missing;
}

static std::vector<std::string> all_names()
{
	std::vector<std::string> names;
	for (const std::string& path : engine::content_files("", ".xml")) {
		const std::string name = std::filesystem::path(path).stem();
		if (!path.starts_with("scenes/") && Templates::exists(name)) names.push_back(name);
	}
	return names;
}

void Shots::show_each(const Look& look)
{
	for (const std::string& name : all_names()) {
		if (!is_screen(name) && !is_popup(name) && !is_toast(name)) continue;
		show(name, look);
		// Samples expect to begin offline.
		hadrix::FrameworkSettings::Instance().m_time_servers.clear();
		if (hadrix::NetworkStateManager::isConnected()) hadrix::NetworkStateManager::debug_disconnect();
	}
}

static std::string index_page(const std::vector<std::string>& names)
{
	std::string in_game;
	std::string alone;
	for (const std::string& name : names)
		(needs_game(name) ? in_game : alone) += "<figure><a href=\"" + name + ".png\"><img src=\"" + name +
		                                        ".png\" alt=\"\"></a><figcaption>" + name +
		                                        "</figcaption></figure>\n";
	return "<!doctype html><meta charset=\"utf-8\"><title>Tallowick</title>\n"
	       "<style>body{font-family:sans-serif;display:flex;flex-wrap:wrap;gap:16px}h1{width:100%}"
	       "figure{margin:0}img{width:270px;display:block}</style>\n"
	       "<h1>In the sample game</h1>\n" +
	       in_game + "<h1>Templates on their own, before any code has filled them</h1>\n" + alone;
}

bool Shots::save_all(const std::string& folder, SaveOne save_one)
{
	std::filesystem::create_directories(folder);
	const std::vector<std::string> names = all_names();
	const size_t max_children = std::max(1u, std::thread::hardware_concurrency() / 2);
	std::map<pid_t, std::string> children; // what each is drawing
	size_t num_drawn = 0;
	bool is_good = true;
	const auto wait_for_child = [&] {
		int status = -1;
		const pid_t ended = wait(&status);
		const auto child = ended > 0 ? children.find(ended) : children.begin();
		if (child == children.end()) return;
		if (status != 0) std::fprintf(stderr, "%s failed.\n", child->second.c_str());
		is_good &= status == 0;
		children.erase(child);
		std::printf("@%zu/%zu\n", ++num_drawn, names.size());
		std::fflush(stdout);
	};
	for (const std::string& name : names) {
		while (children.size() >= max_children) wait_for_child();
		std::fflush(nullptr);
		const pid_t child = fork();
		if (child == 0) {
			const int exit_code = save_one(name, folder + "/" + name + ".png");
			std::fflush(nullptr);
			_exit(exit_code);
		}
		if (child > 0) children[child] = name;
		is_good &= child > 0;
	}
	while (!children.empty()) wait_for_child();
	const std::string page = folder + "/index.html";
	if (!engine::replace_file(page, index_page(names))) return false;
	std::printf("The pictures are in %s\n", page.c_str());
	return is_good;
}

} // namespace game
