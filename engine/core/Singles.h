#pragma once
namespace engine {

// Single instances (screens, services, the parts of this layer) are made on first use and owned here, so
// that a test or a quit can end them all, the newest first.
namespace detail {
template <class T>
inline T* singleInstance = nullptr;
void ownSingle(void (*end)());
}  // namespace detail

template <class T>
T& single() {
  if (!detail::singleInstance<T>) {
    detail::singleInstance<T> = new T;
    detail::ownSingle([] {
      delete detail::singleInstance<T>;  // still reachable while it ends
      detail::singleInstance<T> = nullptr;
    });
  }
  return *detail::singleInstance<T>;
}

// The instance if there is one; none is made.
template <class T>
T* singleIfMade() {
  return detail::singleInstance<T>;
}

void endSingles();

}  // namespace engine
