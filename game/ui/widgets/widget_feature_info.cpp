#include "game/ui/widgets/widget_feature_info.h"

#include "engine/ui/panel.h"
#include "game/app/main.h"
#include "game/base/scene_helpers.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_motion.h"

namespace game {

double WidgetFeatureInfo::SecondsShown() const { return Main::CurrentTime() - m_time_shown; }
bool WidgetFeatureInfo::is_open() const { return QuibHelper::is_active(m_display_info, false); }
void WidgetFeatureInfo::set_info(const std::string& text) { UIHelper::set_value(m_label_info, text); }

void WidgetFeatureInfo::on_button_click() { is_open() && !m_wait_for_tweens ? dismiss_info() : show_info(); }

void WidgetFeatureInfo::show_info()
{
	if (!m_display_info) return;
	m_wait_for_tweens.stop();
	UIHelper::set_parent(this, m_transform_foreground);
	const bool was_open = is_open();
	m_display_info->set_active(true);
	UIHelper::play(m_tweens_info, true, !was_open);
	m_time_shown = Main::CurrentTime();
	on_widget_feature_info_show_event(this);
}

void WidgetFeatureInfo::dismiss_info()
{
	if (!is_open() || m_wait_for_tweens) return;
	const float duration = UIHelper::play(m_tweens_info, false, false);
	wait_to_call([this] { close(); }, m_wait_for_tweens, duration);
	on_widget_feature_info_dismiss_event(this);
}

void WidgetFeatureInfo::close()
{
	UIHelper::reset(m_tweens_info, true);
	if (m_display_info) m_display_info->set_active(false);
	if (object().active_in_hierarchy()) UIHelper::set_parent(this, m_transform_default);
}

void WidgetFeatureInfo::on_widget_feature_info_show_listener(WidgetFeatureInfo* other)
{
	if (other != this) dismiss_info();
}

// ---- Life

void WidgetFeatureInfo::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetFeatureInfo::on_popup_show_listener>(PopupBase::on_popup_show_event);
	listen<&WidgetFeatureInfo::on_screen_show_listener>(ScreenBase::on_screen_show_event);
	listen<&WidgetFeatureInfo::on_widget_feature_info_show_listener>(on_widget_feature_info_show_event);
}

void WidgetFeatureInfo::send_events_on_show()
{
	WidgetBase::send_events_on_show();
	on_widget_feature_info_show_event(this);
}

void WidgetFeatureInfo::send_events_on_dismiss()
{
	WidgetBase::send_events_on_dismiss();
	on_widget_feature_info_dismiss_event(this);
}

void WidgetFeatureInfo::on_wake()
{
	WidgetBase::on_wake();
	m_transform_default = object().parent();
	if (const engine::UIPanel* const panel = UIHelper::find_panel(this, "PanelForeground"))
		m_transform_foreground = &panel->object();
}

void WidgetFeatureInfo::on_enable()
{
	WidgetBase::on_enable();
	close();
}

void WidgetFeatureInfo::on_disable()
{
	WidgetBase::on_disable();
	if (is_open()) close();
}

} // namespace game
