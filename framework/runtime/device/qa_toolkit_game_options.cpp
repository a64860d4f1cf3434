#include "framework/runtime/device/qa_toolkit_game_options.h"

#include "engine/core/log.h"
#include "engine/system/files.h"
#include "framework/runtime/device/qa_toolkit.h"
#include "framework/runtime/text/mini_json_extensions.h"

#include <utility>

namespace hadrix {

void QAToolkitGameOptions::set_option(const std::string& key, engine::Value value)
{
	if (!QAToolkit::Instance().IsAvailable()) return;
	const std::string path = QAToolkit::Instance().QAToolkitPath() + "/" + OPTIONS_FILE_NAME;
	engine::ValueMap options =
	    MiniJsonExtensions::dictionary_from_json(engine::read_file(path).value_or("{}"))
	        .value_or(engine::ValueMap());
	options.set(key, std::move(value));
	const std::optional<std::string> text = MiniJsonExtensions::to_json(options);
	if (!text || !engine::replace_file(path, *text))
		engine::log_warning("The QA option " + key + " could not be saved in " + path);
}

} // namespace hadrix
