#pragma once

namespace velomir {

// Every process-wide value lives here, so that the program can be started again inside its process and begins
// with none of them. Main thread only.
class Globals {
 public:
  // The one T of this run, made on first use.
  template<class T>
  static T& Get() {
    if (!Slot<T>::value) {
      Slot<T>::value = new T;
      // Still there for its own destructor, which may take apart things that ask for it.
      Register([] {
        delete Slot<T>::value;
        Slot<T>::value = nullptr;
      });
    }
    return *Slot<T>::value;
  }
  template<class T>
  static bool Has() {
    return Slot<T>::value != nullptr;
  }

  // Destroys them all, the newest first.
  static void Clear();

 private:
  template<class T>
  struct Slot {
    static inline T* value = nullptr;
  };
  static void Register(void (*destroy)());
};

}  // namespace velomir
