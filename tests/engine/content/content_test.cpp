#include "engine/content/mistakes.h"
#include "engine/content/resources.h"
#include "engine/content/templates.h"
#include "engine/content/texts.h"
#include "engine/core/event.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"

#include <doctest/doctest.h>

using namespace engine;

static std::string s_errors;
static void note_error(const std::string& text, const std::string&, LogKind kind)
{
	if (kind != LogKind::Message) s_errors += text + "\n";
}

TEST_CASE("every text, template and data file of the content folder is loaded without an error")
{
	on_log_event().add<&note_error>();
	for (const std::string& language : Texts::languages()) {
		Texts::set_language(language);
		Texts::find("");
	}
	size_t count = 0;
	for (const std::string& path : content_files("", ".xml")) {
		const std::string name = path.substr(0, path.size() - 4);
		if (Templates::exists(name)) {
			Templates::instantiate(name, Loop::current().root());
			++count;
		} else if (path.starts_with("data/")) {
			load_record(name);
		}
	}
	MESSAGE(count << " templates");
	CHECK(s_errors == "");
}
