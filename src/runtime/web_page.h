#pragma once
#include <string>

// An address of the web: http or https, and nothing in it that a program could take for something else.
bool IsWebAddress(const std::string& address);
// Show it in the player's browser. False when it is no web address or there is no browser.
bool OpenWebPage(const std::string& address);
