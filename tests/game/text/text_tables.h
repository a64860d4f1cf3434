// Reads the texts of one language as they are written, without falling back to English.
#pragma once

#include "engine/content/document.h"
#include "engine/content/resources.h"

#include <doctest/doctest.h>
#include <map>
#include <string>

using TextTable = std::map<std::string, std::string>;

inline TextTable read_text_table(const std::string& language)
{
	TextTable table;
	for (const std::string& path : engine::content_files_of_kind("texts")) {
		if (!path.ends_with("texts/" + language + ".xml") &&
		    path.find("texts/" + language + "/") == path.npos)
			continue;
		for (const engine::Node& node : engine::Document::load(path)->root.children)
			CHECK_MESSAGE(table.emplace(node.find("key")->value, node.find("text")->value).second,
			              path << " repeats " << std::string(node.find("key")->value));
	}
	return table;
}
