// Values by character. Texts need the first 256 characters all the time, so these are found without a search.
#pragma once
#include <array>
#include <bitset>
#include <unordered_map>

namespace dance {

template <class T>
class CharacterTable {
 public:
  T* find(char32_t character) {
    if (character < first_.size()) return known_[character] ? &first_[character] : nullptr;
    const auto it = rest_.find(character);
    return it == rest_.end() ? nullptr : &it->second;
  }
  T& operator[](char32_t character) {
    if (character >= first_.size()) return rest_[character];
    known_[character] = true;
    return first_[character];
  }
  template <class F>
  void each(const F& call) {
    for (std::size_t i = 0; i < first_.size(); ++i)
      if (known_[i]) call(first_[i]);
    for (auto& [character, value] : rest_) call(value);
  }

 private:
  std::array<T, 256> first_;
  std::bitset<256> known_;
  std::unordered_map<char32_t, T> rest_;
};

}  // namespace dance
