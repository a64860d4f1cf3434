// A map that writes itself as XML and reads itself back.
#pragma once

#include "engine/system/xml.h"

#include <charconv>
#include <map>
#include <stdexcept>
#include <type_traits>

namespace hadrix {

// Keys and values are texts or numbers:
// <Item><Key><number>5</number></Key><Value><text>five</text></Value></Item>.
template<class TKey, class TVal> class XMLSerializableDictionary : public std::map<TKey, TVal> {
public:
	using std::map<TKey, TVal>::map;

	std::vector<engine::XmlElement> write() const // returns the children of the enclosing element
	{
		std::vector<engine::XmlElement> items;
		for (const auto& [key, value] : *this)
			items.push_back(
			    {ItemNodeName, "", {{KeyNodeName, "", {pack(key)}}, {ValueNodeName, "", {pack(value)}}}});
		return items;
	}
	// Adds the items to the existing entries. Throws at the first malformed item or duplicate key.
	void read(const std::vector<engine::XmlElement>& items)
	{
		for (const engine::XmlElement& item : items) {
			if (item.name != ItemNodeName || item.children.size() != 2) fail();
			auto key = unpack<TKey>(item.children[0], KeyNodeName);
			if (!this->try_emplace(std::move(key), unpack<TVal>(item.children[1], ValueNodeName)).second)
				fail();
		}
	}

private:
	static constexpr const char* ItemNodeName = "Item";
	static constexpr const char* KeyNodeName = "Key";
	static constexpr const char* ValueNodeName = "Value";
	template<class T> static constexpr bool IS_NUMBER = std::is_arithmetic_v<T>;
	template<class T> static constexpr const char* NAME = IS_NUMBER<T> ? "number" : "text";

	[[noreturn]] static void fail() { throw std::runtime_error("Error in Deserialization of Dictionary"); }

	template<class T> static engine::XmlElement pack(const T& value)
	{
		if constexpr (IS_NUMBER<T>) {
			char text[32];
			return {NAME<T>, std::string(text, std::to_chars(text, text + sizeof text, value).ptr)};
		} else
			return {NAME<T>, value};
	}
	template<class T> static T unpack(const engine::XmlElement& around, const char* name)
	{
		if (around.name != name || around.children.size() != 1 || around.children[0].name != NAME<T>) fail();
		const std::string& text = around.children[0].text;
		if constexpr (IS_NUMBER<T>) {
			T value{};
			const char* const end = text.data() + text.size();
			const auto result = std::from_chars(text.data(), end, value);
			if (result.ec != std::errc() || result.ptr != end) fail();
			return value;
		} else
			return text;
	}
};

} // namespace hadrix
