#include "engine/content/document.h"

#include "engine/content/resources.h"
#include "engine/core/content_folder.h"
#include "engine/core/guarded.h"
#include "engine/core/main_thread.h"
#include "engine/system/job_queue.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <pugixml.hpp>

namespace engine {

namespace {

// Says what the author probably forgot. pugixml notices it only at the next tag or quote that does not fit.
std::string describe(const pugi::xml_parse_result& failure)
{
	switch (failure.status) {
	case pugi::status_bad_attribute:
	case pugi::status_bad_start_element: return "a quote or a > is missing here or above";
	case pugi::status_end_element_mismatch:
		return "this closing tag fits no open element: one above may lack its own end, as in />";
	default: return failure.description();
	}
}

// pugixml parses in place, so names and values keep their offsets in the file.
class Reader {
public:
	explicit Reader(std::string& text) : m_text(text)
	{
		for (size_t i = 0; i < text.size(); ++i)
			if (text[i] == '\n') m_line_ends.push_back(i);
	}

	std::string read(Node& root, int& failure_line)
	{
		const pugi::xml_parse_result result = m_document.load_buffer_inplace(
		    m_text.data(), m_text.size(), pugi::parse_default, pugi::encoding_utf8);
		if (result) {
			copy(m_document.document_element(), root);
			return {};
		}
		failure_line = line_at(size_t(result.offset));
		return describe(result);
	}

private:
	int line_at(size_t offset) const
	{
		return int(std::ranges::lower_bound(m_line_ends, offset) - m_line_ends.begin()) + 1;
	}
	int line_of(const char* text) const { return line_at(size_t(text - m_text.data())); }

	void copy(const pugi::xml_node& from, Node& to) const
	{
		to.name = from.name();
		to.line = line_of(*from.name() ? from.name() : from.value());
		for (const pugi::xml_attribute& attribute : from.attributes()) {
			const std::string_view value = attribute.value();
			to.attributes.push_back(
			    {attribute.name(), value, line_of(attribute.name()), value.find('{') != value.npos});
		}
		for (const pugi::xml_node& child : from.children()) copy(child, to.children.emplace_back());
	}

	std::string& m_text;
	std::vector<size_t> m_line_ends;
	pugi::xml_document m_document;
};

std::map<std::string, std::unique_ptr<Document>, std::less<>>& documents()
{
	static auto& all = *new std::map<std::string, std::unique_ptr<Document>, std::less<>>;
	return all;
}

// Content that other engine modules load themselves. Its file names may clash with template names.
bool is_template_file(std::string_view path)
{
	for (const std::string_view kind : {"particles", "shapes", "sprites", "texts"})
		if (is_of_kind(path, kind)) return false;
	return !path.starts_with("data/") && !path.starts_with("sounds/");
}

const std::map<std::string, std::string, std::less<>>& template_files()
{
	static std::string s_folder;
	static std::map<std::string, std::string, std::less<>> s_files;
	if (s_folder == content_folder()) return s_files;
	s_folder = content_folder();
	s_files.clear();
	for (const std::string& path : content_files("", ".xml")) {
		if (!is_template_file(path)) continue;
		const auto [at, is_new] = s_files.emplace(std::filesystem::path(path).stem(), path);
		if (!is_new) report_mistake({path, 1}, "there is a template of that name already: " + at->second);
	}
	return s_files;
}

} // namespace

const Node::Attribute* Node::find(std::string_view attribute) const
{
	const auto at = std::ranges::find(attributes, attribute, &Attribute::name);
	return at != attributes.end() ? &*at : nullptr;
}

std::string_view Node::value(std::string_view attribute) const
{
	const Attribute* const found = find(attribute);
	return found ? found->value : std::string_view();
}

const Node* Document::part(std::string_view name) const
{
	for (const Node& child : root.children)
		if (const auto* given = child.name == "part" ? child.find("name") : nullptr)
			if (given->value == name) return &child;
	return nullptr;
}

std::unique_ptr<Document> Document::read(const std::string& path)
{
	std::optional<std::string> text = load_text(path);
	return text ? parse(path, std::move(*text)) : nullptr;
}

std::unique_ptr<Document> Document::parse(const std::string& path, std::string text)
{
	auto document = std::make_unique<Document>();
	document->path = path;
	document->m_text = std::move(text);
	document->m_failure = Reader(document->m_text).read(document->root, document->m_failure_line);
	return document;
}

const Document* Document::keep(const std::string& path, std::unique_ptr<Document> document)
{
	const auto [at, is_new] = documents().emplace(path, std::move(document));
	const Document* const kept = at->second.get();
	if (!is_new || !kept) return kept;
	if (!kept->m_failure.empty()) report_mistake(kept->at(kept->m_failure_line), kept->m_failure);
	for (const Node& child : kept->root.children) {
		const Node* const first = child.name == "part" ? kept->part(child.value("name")) : nullptr;
		if (first && first != &child)
			report_mistake(kept->at(child.line), std::string(first->value("name")) + " exists twice");
	}
	return kept;
}

const Document* Document::load(const std::string& path)
{
	const auto at = documents().find(path);
	return at != documents().end() ? at->second.get() : keep(path, read(path));
}

std::string Document::template_path(std::string_view name)
{
	const std::string_view stem = name.substr(name.rfind('/') + 1);
	const auto at = template_files().find(stem);
	if (at == template_files().end()) return {};
	return stem == name || at->second == std::string(name) + ".xml" ? at->second : std::string();
}

const Document* Document::find_template(std::string_view name)
{
	const std::string path = template_path(name);
	return path.empty() ? nullptr : load(path);
}

void Document::load_async(const std::string& path, std::function<void()> done)
{
	static auto& requests = *new std::map<std::string, std::vector<std::function<void()>>>;
	if (documents().contains(path)) return call_on_main_thread(std::move(done));
	std::vector<std::function<void()>>& waiting = requests[path];
	waiting.push_back(std::move(done));
	if (waiting.size() > 1) return;
	const auto job = [path] {
		const auto document = std::make_shared<std::unique_ptr<Document>>(read(path));
		call_on_main_thread([path, document] {
			keep(path, std::move(*document));
			const auto all = std::move(requests.extract(path).mapped());
			for (const auto& each : all) guarded(nullptr, each);
		});
	};
	is_lockstep() ? job() : JobQueue::of<Document>().add(job);
}

} // namespace engine
