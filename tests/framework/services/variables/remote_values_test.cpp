// The remote values that the game ships with.
#include "engine/content/resources.h"
#include "engine/core/content_folder.h"
#include "engine/core/log.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/services/variables/ab_test_manager.h"
#include "framework/services/variables/ab_value_conversion.h"
#include "framework/services/variables/ab_variable_base.h"
#include "framework/services/variables/ab_variables.h"
#include "framework/services/variables/qv_leanplum.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>

using namespace hadrix;

static bool converts(const engine::Value& value, std::string_view type)
{
	if (type.ends_with("[]")) {
		type.remove_suffix(2);
		const std::string text = value.text();
		for (std::string_view rest = text; !rest.empty();)
			if (!converts(std::string(engine::next_entry(rest)), type)) return false;
		return true;
	}
	if (type == TYPE_TAG<int32_t>) return from_remote_value<int32_t>(value).has_value();
	if (type == TYPE_TAG<float>) return from_remote_value<float>(value).has_value();
	return type != TYPE_TAG<bool> || from_remote_value<bool>(value).has_value();
}

TEST_CASE("every key of remote_values.json names a variable, and its value converts and is within bounds")
{
	const DataFolder folder;
	ABVariables::initialize();
	const auto values =
	    MiniJsonExtensions::dictionary_from_json(engine::load_text("remote_values.json").value());
	REQUIRE(values);
	for (const auto& entry : *values) {
		const auto& [key, value] = entry;
		const std::string name = key;
		CAPTURE(name);
		ABVariableBase* const variable = ABTestManager::Instance().get_variable(name);
		REQUIRE(variable);
		CHECK(converts(value, variable->ValueType()));
		variable->var_value_changed_listener(value);
		CHECK(variable->ValueObject().text() == variable->RawValueString());
	}
}

TEST_CASE("a typing mistake in remote_values.json is reported")
{
	const DataFolder folder;
	REQUIRE(engine::replace_file(folder.path + "/remote_values.json", R"({"A": 1, "B" 2})"));
	engine::set_content_folder(folder.path);
	static std::string s_reported;
	engine::on_log_event()
	    .add<+[](const std::string& text, const std::string&, engine::LogKind) { s_reported += text; }>();
	CHECK(QVLeanplum::get_current_variable_values().empty());
	CHECK(s_reported.find("The remote values are ignored") != std::string::npos);
}
