// A post for the player's Facebook feed.
#pragma once

#include <stdexcept>
#include <string>

namespace hadrix {

class FacebookPostData {
public:
	struct InvalidValue : std::invalid_argument {
		explicit InvalidValue(const char* parameter)
		    : std::invalid_argument("FacebookPostData invalid value"), ParamName(parameter)
		{}
		const char* ParamName;
	};

	// Throws InvalidValue if the name, the caption or the description is empty.
	FacebookPostData(std::string name, std::string caption, std::string description, std::string link,
	                 std::string picture_link);
	std::string ToString() const;

	std::string PostName;
	std::string PostCaption;
	std::string PostDescription;
	std::string PostURL;
	std::string PostPictureURL;
};

} // namespace hadrix
