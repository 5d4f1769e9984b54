#pragma once
#include <cstddef>
#include <string>
#include <vector>

// A text's characters as a reader counts them: an accent belongs to its letter, and an emoji made of several
// code points is one. Broken bytes count one by one.
std::vector<std::string> Characters(const std::string& text);
std::size_t CountCharacters(const std::string& text);
std::string FirstCharacters(const std::string& text, std::size_t count);

// The code point at `at`, which moves on past it.
char32_t NextCodePoint(const std::string& text, std::size_t& at);
