#include "framework/services/metrics/leanplum_metrics_adapter.h"

#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/variables/leanplum_manager.h"
#include "framework/services/variables/qv_leanplum.h"

namespace hadrix {

// Joins the event's types, up to the first empty one, and its name.
static std::string full_event_name(const MetricEventData& event)
{
	std::string name;
	for (const std::string* type : {&event.PrimaryType, &event.SecondaryType, &event.TertiaryType}) {
		if (type->empty()) break;
		name += *type + ":";
	}
	return name + event.EventName;
}

bool LeanplumMetricsAdapter::IsInitialized() const { return QVLeanplum::IsInitialized; }

void LeanplumMetricsAdapter::init(const std::string&, bool, const engine::ValueMap& attributes, bool)
{
	LeanplumManager::Instance().set_user_attributes(attributes);
	if (IsInitialized()) return OnInitFinishedEvent(ADAPTER_NAME);
	CoroutineManager::Instance().start_coroutine(this, "leanplum_initialize_finished_poll",
	                                             initialize_finished_poll(this));
}

engine::Routine LeanplumMetricsAdapter::initialize_finished_poll(LeanplumMetricsAdapter* adapter)
{
	do co_await CoroutineHelper::WAIT_FOR_DECISECOND;
	while (!adapter->IsInitialized());
	adapter->OnInitFinishedEvent(ADAPTER_NAME);
}

void LeanplumMetricsAdapter::track_event(const MetricEventData& event)
{
	if (!LeanplumManager::Instance().IsInitialized() || !can_send_event()) return;
	engine::ValueMap parameters = event.AdditionalData;
	for (const auto& [key, value] : Metrics::GlobalEventData()) parameters.set(key, value);
	const double value = event.ValueInt ? *event.ValueInt : event.ValueDouble.value_or(0);
	QVLeanplum::track_event(full_event_name(event), value, parameters);
}

void LeanplumMetricsAdapter::set_user_attribute(const engine::ValueMap& attributes)
{
	LeanplumManager::Instance().set_user_attributes(attributes);
}

} // namespace hadrix
