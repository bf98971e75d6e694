#pragma once
#include <algorithm>
#include <utility>
#include <vector>

// The client's growable list: a vector whose named operations check their index and throw std::out_of_range.
template <class T>
class MyVector : public std::vector<T> {
 public:
  using std::vector<T>::vector;
  MyVector() = default;
  explicit MyVector(std::vector<T> list) : std::vector<T>(std::move(list)) {}

  void addElement(T element) { this->push_back(std::move(element)); }
  auto& elementAt(size_t index) { return this->at(index); }
  auto& elementAt(size_t index) const { return this->at(index); }
  void setElementAt(T element, size_t index) { this->at(index) = std::move(element); }
  // At or past the end it appends.
  void insertElementAt(T element, size_t index) {
    this->insert(this->begin() + std::ptrdiff_t(std::min(index, this->size())), std::move(element));
  }
  void removeElementAt(size_t index) {
    this->at(index);
    this->erase(this->begin() + std::ptrdiff_t(index));
  }
  // The first that equals it, if there is one.
  void removeElement(const T& element) {
    const auto found = std::find(this->begin(), this->end(), element);
    if (found != this->end()) this->erase(found);
  }
  void removeAllElements() { this->clear(); }
  void copyTo(MyVector& other) const { other = *this; }
};
