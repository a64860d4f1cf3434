/*
 * Passes variable calls to QVLeanplum and the user id to LeanplumManager, and turns the polled
 * flag for new values into an event. init() has to run before LeanplumManager::initialize(),
 * because afterwards it returns at once and sets up neither the defaults nor the polling. Reading
 * the values clears the flag, which readies the event for the next update.
 */
#include "framework/services/variables/leanplum_ab_test_adapter.h"

#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/services/variables/leanplum_manager.h"
#include "framework/services/variables/qv_leanplum.h"

namespace hadrix {

bool LeanplumABTestAdapter::HasNewVariableValues() const { return QVLeanplum::HasNewVariableValues; }

void LeanplumABTestAdapter::init(const engine::ValueMap& defaults, const std::string& user_id)
{
	if (LeanplumManager::Instance().IsInitialized()) return;
	// An empty id is skipped so that it does not erase one that LeanplumManager already holds.
	if (!user_id.empty()) set_user_id(user_id);
	CoroutineManager::Instance().start_coroutine(this, "poll_new_values", poll_new_values(this));
	QVLeanplum::init_variables(defaults);
}

engine::Routine LeanplumABTestAdapter::poll_new_values(LeanplumABTestAdapter* adapter)
{
	for (;;) {
		co_await CoroutineHelper::WAIT_FOR_SECONDS_01;
		// Acts on a difference only. Flag true and dirty false is a new update and raises the
		// event; flag false and dirty true means the values were read, which just resets the dirty
		// state.
		if (adapter->m_is_data_dirty == adapter->HasNewVariableValues()) continue;
		adapter->m_is_data_dirty = !adapter->m_is_data_dirty;
		if (adapter->m_is_data_dirty) adapter->OnNewValuesAvailableEvent();
	}
}

void LeanplumABTestAdapter::set_user_id(const std::string& user_id)
{
	LeanplumManager::Instance().set_user_id(user_id);
}
void LeanplumABTestAdapter::set_variable_download_network_timeout(int32_t start_seconds,
                                                                  int32_t download_seconds)
{
	QVLeanplum::set_variable_download_network_timeout(start_seconds, download_seconds);
}
void LeanplumABTestAdapter::request_new_values_from_server() { QVLeanplum::request_new_values_from_server(); }
engine::ValueMap LeanplumABTestAdapter::get_current_variable_values()
{
	return QVLeanplum::get_current_variable_values();
}

} // namespace hadrix
