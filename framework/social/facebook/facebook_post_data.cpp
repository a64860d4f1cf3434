#include "framework/social/facebook/facebook_post_data.h"

#include <utility>

namespace hadrix {

FacebookPostData::FacebookPostData(std::string name, std::string caption, std::string description,
                                   std::string link, std::string picture_link)
    : PostName(std::move(name)),
      PostCaption(std::move(caption)),
      PostDescription(std::move(description)),
      PostURL(std::move(link)),
      PostPictureURL(std::move(picture_link))
{
	if (PostName.empty()) throw InvalidValue("name");
	if (PostCaption.empty()) throw InvalidValue("caption");
	if (PostDescription.empty()) throw InvalidValue("description");
}

std::string FacebookPostData::ToString() const
{
	return "Name: " + PostName + "\nCaption: " + PostCaption + "\nDescription: " + PostDescription +
	       "\nPost Link: " + PostURL + "\nPicture Link: " + PostPictureURL + "\n";
}

} // namespace hadrix
