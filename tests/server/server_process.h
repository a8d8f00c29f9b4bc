#pragma once

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

namespace velomir::server {

// The real program in a process of its own.
class ServerProcess {
 public:
  ServerProcess(const std::filesystem::path& assets, const std::filesystem::path& database) {
    std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "velomir-server";
    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error("No pipe");
    process_ = fork();
    if (process_ == 0) {
      dup2(ends[1], STDOUT_FILENO);
      close(ends[0]);
      close(ends[1]);
      execl(program.c_str(), program.c_str(), "--port", "0", "--assets", assets.c_str(), "--database",
            database.c_str(), nullptr);
      _exit(127);
    }
    close(ends[1]);
    FILE* output = fdopen(ends[0], "r");
    unsigned port = 0;
    bool started = std::fscanf(output, "ws://127.0.0.1:%u", &port) == 1;
    std::fclose(output);
    if (!started) throw std::runtime_error("The server did not start");
    port_ = static_cast<uint16_t>(port);
  }
  ~ServerProcess() { Kill(); }

  uint16_t Port() const { return port_; }
  void Kill() {
    if (process_ <= 0) return;
    kill(process_, SIGKILL);
    waitpid(process_, nullptr, 0);
    process_ = 0;
  }

 private:
  pid_t process_ = 0;
  uint16_t port_ = 0;
};

}  // namespace velomir::server
