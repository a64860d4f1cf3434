#include "app/shots.h"

#include "app/program.h"
#include "app/samples.h"
#include "engine/content/resources.h"
#include "engine/content/templates.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/render/screen.h"
#include "engine/system/files.h"
#include "engine/ui/root.h"
#include "engine/ui/shot.h"
#include "framework/runtime/device/framework_settings.h"
#include "game/hud/bars/hud.h"
#include "game/hud/toasts/toast_base.h"
#include "game/hud/toasts/toaster.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/util/class_tests.h"

#include <filesystem>
#include <memory>
#include <vector>

namespace game {

using engine::Loop;

static bool is_piece(std::string_view name, std::string_view base)
{
	return engine::Templates::exists(name) && QuibHelper::is_assignable(name, base);
}
static bool is_screen(std::string_view name) { return is_piece(name, UIBase::CLASS_NAME_SCREEN); }
static bool is_popup(std::string_view name) { return is_piece(name, UIBase::CLASS_NAME_POPUP); }

// A toast with a sample is drawn in the running game; any other toast is drawn by itself.
static bool is_sample_toast(const std::string& name)
{
	return is_piece(name, ToastBase::CLASS_NAME) && Sample::has_function(name);
}
static bool needs_game(const std::string& name)
{
	return is_screen(name) || is_popup(name) || is_sample_toast(name);
}

// ---- The running game

static void run_for(double seconds)
{
	for (double passed = 0; passed < seconds; passed += 1 / 60.0) Loop::current().step(1 / 60.f);
}

static engine::UIRoot& start_game()
{
	Sample::write_save();
	Program::start();
	for (int frame = 0; frame < 3600 && !Program::advance_to_habitat(); ++frame)
		Loop::current().step(1 / 60.f);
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

static void show_toast(const std::string& name, const Shots::Look& look)
{
	Sample::arguments_of(name); // A toast takes no arguments, but its sample makes it relevant.
	ToastBase* const toast = HUD::Toaster()->get(name);
	HUD::Toaster()->dismiss_all(UISource::DebugMenu);
	run_for(0.5);
	if (toast) toast->show();
	run_for(0.45); // Its first test for relevance follows half a second after it is shown.
	if (!toast || !toast->IsShowing()) engine::log_warning(name + " has nothing to show in the sample game.");
	look(name);
	if (toast) toast->dismiss(UISource::DebugMenu);
	run_for(1);
}

static void show_piece(const std::string& name, const Shots::Look& look)
{
	if (is_sample_toast(name)) return show_toast(name, look);
	UITemplateManager::register_dormant(name); // in case the registry lacks it
	if (is_screen(name))
		ScreenManager::show(name, Sample::arguments_of(name));
	else
		PopupManager::show(name, Sample::arguments_of(name));
	while (ScreenManager::IsInstantiating()) run_for(0.1); // Some screens load on another thread.
	run_for(2);
	if (is_screen(name) && !ScreenManager::is_idle(name)) run_for(1.5); // A long entrance, such as a hatch.
	const bool is_open = is_screen(name) ? ScreenManager::is_active(name) : PopupManager::is_active(name);
	if (!is_open) engine::log_warning(name + " has nothing to show in the sample game.");
	look(name);
	PopupManager::dismiss_all();
	run_for(1);
}

// ---- What is asked for

static void stay_offline() { hadrix::FrameworkSettings::Instance().m_time_servers.clear(); }

bool Shots::save(const std::string& name, const std::string& path)
{
	stay_offline();
	if (!needs_game(name)) return engine::save_shot(name, path);
	engine::UIRoot& root = start_game();
	bool is_saved = false;
	show_piece(name, [&](const std::string&) { is_saved = draw(root, path); });
	Loop::current().close();
	return is_saved;
}

static std::vector<std::string> all_names()
{
	std::vector<std::string> names;
	for (const std::string& path : engine::content_files("", ".xml")) {
		const std::string name = std::filesystem::path(path).stem();
		if (!path.starts_with("scenes/") && engine::Templates::exists(name)) names.push_back(name);
	}
	return names;
}

void Shots::show_each(const Look& look)
{
	for (const std::string& name : all_names())
		if (needs_game(name)) show_piece(name, look);
}

bool Shots::save_all(const std::string& folder)
{
	stay_offline();
	std::filesystem::create_directories(folder);
	const std::vector<std::string> names = all_names();
	const auto path_of = [&](const std::string& name) { return folder + "/" + name + ".png"; };
	bool is_good = true;
	for (const std::string& name : names)
		if (!needs_game(name)) is_good &= engine::save_shot(name, path_of(name));
	engine::UIRoot& root = start_game();
	show_each([&](const std::string& name) { is_good &= draw(root, path_of(name)); });
	Loop::current().close();

	std::string page = "<!doctype html><meta charset=\"utf-8\"><title>Tallowick</title>\n"
	                   "<style>body{font-family:sans-serif;display:flex;flex-wrap:wrap;gap:16px}"
	                   "figure{margin:0}img{width:270px;display:block}</style>\n";
	for (const std::string& name : names)
		page += "<figure><a href=\"" + name + ".png\"><img src=\"" + name +
		        ".png\" alt=\"\"></a><figcaption>" + name + "</figcaption></figure>\n";
	return engine::replace_file(folder + "/index.html", page) && is_good;
}

} // namespace game
