#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <vector>

namespace velomir {

// Stands between clients and a server on this machine, and does to their connections what networks do. Each
// new connection meets the next trouble of the list; when the list is over, all goes well.
class BadNetwork {
 public:
  enum class Trouble {
    None,
    Late,     // whatever the server says takes a while
    Cut,      // breaks off when the server has sent so many bytes
    Silent,   // accepts and says nothing more
    Garbage,  // answers nonsense
    Swapped,  // waits until a later connection is served
  };

  BadNetwork(std::string serverPort, std::vector<Trouble> troubles, std::size_t cutAfter = 700);
  ~BadNetwork();

  // How long that is from now on.
  void Delay(std::chrono::milliseconds lateness);

  std::string Port() const;

  // Loses one message of a websocket, after so many others of that side, and its connection with it.
  enum class Side { Client, Server };
  void LoseMessage(Side of, int after);
  bool HasLostIt() const;

  // What the clients of now say from now on arrives after so many messages of later ones.
  void HoldBack(int messages);

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace velomir
