#include "framework/services/variables/ab_variable_base.h"

#include "engine/values/format.h"
#include "framework/services/metrics/metrics.h"
#include "framework/services/metrics/metrics_keys.h"
#include "framework/services/variables/ab_test_manager.h"
#include "framework/services/variables/ab_variable_file_overrides.h"

namespace hadrix {

void ABVariableBase::connect()
{
	ABTestManager::Instance().add_variable(*this);
	if (ABVariableFileOverrides::Instance().Loaded())
		apply_file_override();
	else
		ABVariableFileOverrides::on_override_file_loaded_event
		    .add<&ABVariableBase::on_override_file_loaded_listener>(this);
}

void ABVariableBase::on_override_file_loaded_listener()
{
	ABVariableFileOverrides::on_override_file_loaded_event
	    .remove<&ABVariableBase::on_override_file_loaded_listener>(this);
	apply_file_override();
}

void ABVariableBase::track_invalid_value_event(const engine::Value& value) const
{
	if (OverrideEnabled()) return;
	Metrics::track_event_normal(
	    MetricEventData(MetricsKeysABTest::EVENT_INVALID_VARIABLE,
	                    {{MetricsKeysABTest::PARAM_TYPE, Name}, {MetricsKeysABTest::PARAM_VALUE, value}}));
}

std::string ABVariableBase::ToString() const
{
	return engine::format("ABVariable: {0}\nType: <{1}>\nValue: {2}\nInternal: {3}\nDefault: {4}", Name,
	                      ValueType(), ValueObject(), RawValueString(), DefaultValueObject());
}

} // namespace hadrix
