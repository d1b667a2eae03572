#pragma once

#include <functional>
#include <string>
#include <vector>

namespace talvek {

enum class SnsType { Google = 1, Facebook = 2, Twitter = 3 };

// Hands work to other applications.
namespace externalApplyBridge {

void postMail(const std::string& receiver, const std::string& subject, const std::string& text);

// Lets the player log in to a social network and answers with its tokens: one, or three of Twitter. A later call takes the
// place of one that still waits.
void authorize(SnsType kind, std::function<void(SnsType, std::vector<std::string>)> callback);

}  // namespace externalApplyBridge

}  // namespace talvek
