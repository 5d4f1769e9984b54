/*
 * Opens a web page in the player's browser, once IsWebAddress has passed the whole address.
 */
#include "runtime/web_page.h"

#include <SDL.h>

#include <algorithm>
#include <cctype>

bool IsWebAddress(const std::string& address) {
  // Without "://" the whole text becomes the scheme. A bare "https" gets through the next test,
  // but host is then 8, beyond its 5 characters, and it is refused.
  std::string scheme = address.substr(0, address.find("://"));
  for (char& letter : scheme) letter = char(std::tolower(static_cast<unsigned char>(letter)));
  if (scheme != "http" && scheme != "https") return false;
  const std::size_t host = scheme.size() + 3;
  const auto is_plain = [](unsigned char c) {
    return c > ' ' && c < 127 && std::string("\"'<>\\^`{|}").find(char(c)) == std::string::npos;
  };
  return host < address.size() && std::isalnum(static_cast<unsigned char>(address[host])) &&
         std::all_of(address.begin(), address.end(), is_plain);
}

// SDL hands the address to the desktop's opener as one argument; no shell reads it.
bool OpenWebPage(const std::string& address) {
  return IsWebAddress(address) && SDL_OpenURL(address.c_str()) == 0;
}
