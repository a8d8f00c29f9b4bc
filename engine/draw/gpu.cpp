#include "engine/draw/gpu.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/draw/texture.h"

namespace velomir {
namespace {

constexpr const char* kCornerProgram = R"(
  uniform vec2 scale;
  attribute vec2 place;
  attribute vec4 color;
  attribute vec2 at;
  varying vec4 tint;
  varying vec2 point;
  void main() {
    gl_Position = vec4(place * scale + vec2(-1.0, 1.0), 0.0, 1.0);
    tint = color;
    point = at;
  })";

// With less precision the atlas would be blurred on phones, and drivers that draw with the processor leave
// their fastest way.
constexpr const char* kPixelProgram = R"(
  precision highp float;
  uniform highp sampler2D picture;
  varying vec4 tint;
  varying vec2 point;
  void main() { gl_FragColor = texture2D(picture, point) * tint; })";

constexpr const char* kShapeProgram = R"(
  precision highp float;
  uniform highp sampler2D picture;
  varying vec4 tint;
  varying vec2 point;
  void main() { gl_FragColor = texture2D(picture, point).a * tint; })";

void AddShader(unsigned program, GLenum kind, const char* source) {
  const unsigned shader = glCreateShader(kind);
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  glAttachShader(program, shader);
  glDeleteShader(shader);
}

void SetField(unsigned place, int count, GLenum type, std::size_t offset) {
  glEnableVertexAttribArray(place);
  glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(Corner),
                        reinterpret_cast<const void*>(offset));
}

// Of the texture that is bound.
void SetFilter(int filter) {
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
}

int CountQuads(std::span<const Corner> corners) {
  return static_cast<int>(corners.size() / 4);
}

// Two triangles for every quad; the same in all frames.
std::vector<std::uint16_t> MakeIndices() {
  std::vector<std::uint16_t> indices;
  for (int quad = 0; quad < Gpu::kMostQuads; ++quad) {
    for (const int corner : {0, 1, 2, 0, 2, 3})
      indices.push_back(static_cast<std::uint16_t>(quad * 4 + corner));
  }
  return indices;
}

}  // namespace

Gpu::Gpu(SDL_Window* window) : context_(SDL_GL_CreateContext(window)) {
  if (!context_) throw std::runtime_error(SDL_GetError());
  SDL_GL_SetSwapInterval(0);
  format_ = SDL_GL_ExtensionSupported("GL_EXT_texture_format_BGRA8888") ? GL_BGRA_EXT : GL_RGBA;
  shapes_ = MakeProgram(kShapeProgram);
  pictures_ = MakeProgram(kPixelProgram);
  glGenBuffers(2, buffers_);
  glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
  SetField(0, 2, GL_FLOAT, offsetof(Corner, x));
  SetField(1, 4, GL_UNSIGNED_BYTE, offsetof(Corner, color));
  SetField(2, 2, GL_FLOAT, offsetof(Corner, u));
  const auto indices = MakeIndices();
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * 2, indices.data(), GL_STATIC_DRAW);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// All that was made in the context ends with it.
Gpu::~Gpu() {
  SDL_GL_DeleteContext(context_);
}

Gpu::Program Gpu::MakeProgram(const char* pixelProgram) {
  const unsigned program = glCreateProgram();
  AddShader(program, GL_VERTEX_SHADER, kCornerProgram);
  AddShader(program, GL_FRAGMENT_SHADER, pixelProgram);
  glBindAttribLocation(program, 0, "place");
  glBindAttribLocation(program, 1, "color");
  glBindAttribLocation(program, 2, "at");
  glLinkProgram(program);
  int isLinked = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
  if (!isLinked) {
    char reason[512] = "";
    glGetProgramInfoLog(program, sizeof(reason), nullptr, reason);
    SDL_GL_DeleteContext(context_);
    throw std::runtime_error(reason);
  }
  return {program, glGetUniformLocation(program, "scale")};
}

void Gpu::SetDetail(float detail) {
  detail_ = detail;
  Forget();
}

void Gpu::Clear(Vec2 size, Color color) {
  size_ = size;
  background_ = color;
  isBegun_ = false;
}

void Gpu::Begin() {
  isBegun_ = true;
  drawn_ = {std::floor(size_.x * detail_), std::floor(size_.y * detail_)};
  if (detail_ < 1) OpenCanvas();
  glViewport(0, 0, static_cast<int>(drawn_.x), static_cast<int>(drawn_.y));
  for (const Program& program : {shapes_, pictures_}) {
    glUseProgram(program.number);
    glUniform2f(program.scale, 2 / size_.x, -2 / size_.y);
  }
  glDisable(GL_SCISSOR_TEST);
  glClearColor(background_.r, background_.g, background_.b, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Gpu::Draw(std::span<const Corner> corners, std::span<const Batch> batches) {
  if (!isBegun_) Begin();
  glBufferData(GL_ARRAY_BUFFER, corners.size_bytes(), corners.data(), GL_STREAM_DRAW);
  DrawQuads(batches, 0, CountQuads(corners));
}

void Gpu::DrawQuads(std::span<const Batch> batches, int from, int end) {
  Rect clip;
  for (std::size_t i = 0; i < batches.size(); ++i) {
    const Batch& batch = batches[i];
    const int first = std::max(batch.first, from);
    const int last = i + 1 < batches.size() ? std::min(batches[i + 1].first, end) : end;
    if (first >= last) continue;
    if (batch.clip != clip) {
      clip = batch.clip;
      const auto whole = [this](float value) { return static_cast<int>(std::lround(value * detail_)); };
      const int left = whole(clip.x), bottom = whole(clip.Bottom());
      clip == Rect{} ? glDisable(GL_SCISSOR_TEST) : glEnable(GL_SCISSOR_TEST);
      glScissor(left, static_cast<int>(drawn_.y) - bottom, std::max(0, whole(clip.Right()) - left),
                std::max(0, bottom - whole(clip.y)));
    }
    glBindTexture(GL_TEXTURE_2D, batch.texture->Get());
    if (batch.isShape) glUseProgram(shapes_.number);
    glDrawElements(GL_TRIANGLES, (last - first) * 6, GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>(first * 6 * sizeof(std::uint16_t)));
    if (batch.isShape) glUseProgram(pictures_.number);
  }
  if (clip != Rect{}) glDisable(GL_SCISSOR_TEST);
}

void Gpu::OpenCanvas() {
  if (!canvas_) {
    glGenFramebuffers(1, &canvas_);
    canvasTexture_ = MakeTexture(1, 1, std::array<std::uint32_t, 1>().data());
  }
  glBindFramebuffer(GL_FRAMEBUFFER, canvas_);
  if (std::exchange(canvasSize_, drawn_) == drawn_) return;
  glBindTexture(GL_TEXTURE_2D, canvasTexture_);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, static_cast<int>(drawn_.x), static_cast<int>(drawn_.y), 0, GL_RGBA,
               GL_UNSIGNED_BYTE, nullptr);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, canvasTexture_, 0);
}

bool Gpu::IsLikeLast(std::span<const Corner> corners, std::span<const Batch> batches) const {
  return !isBegun_ && !isForgotten_ && size_ == last_.size && background_ == last_.background &&
         std::ranges::equal(batches, last_.batches) && std::ranges::equal(corners, last_.corners);
}

// While the game starts anew there is nothing to draw, and the last picture stays.
void Gpu::Finish(std::span<const Corner> corners, std::span<const Batch> batches) {
  if ((corners.empty() && !isBegun_) || IsLikeLast(corners, batches)) return;
  const int unchanged = CountUnchanged(corners, batches);
  isForgotten_ = isBegun_;
  last_.size = size_;
  last_.background = background_;
  last_.corners.assign(corners.begin(), corners.end());
  last_.batches.assign(batches.begin(), batches.end());
  KeepUnchanged(unchanged);
  DrawLast();
}

void Gpu::DrawLast() {
  if (!isBegun_) Begin();
  DrawOverKept(CountQuads(last_.corners));
  if (detail_ < 1) ShowCanvas();
  // Where no window is seen, nothing else makes the driver draw and forget what it was told.
  glFlush();
  isNew_ = true;
}

bool Gpu::Show(SDL_Window* window) {
  if (!std::exchange(isNew_, false)) return false;
  SDL_GL_SwapWindow(window);
  return true;
}

void Gpu::ShowCanvas() {
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glViewport(0, 0, static_cast<int>(size_.x), static_cast<int>(size_.y));
  FillWith(canvasTexture_);
}

void Gpu::FillWith(unsigned texture) {
  const Corner corners[] = {
      {0, 0, ~0u, 0, 1}, {size_.x, 0, ~0u, 1, 1}, {size_.x, size_.y, ~0u, 1, 0}, {0, size_.y, ~0u, 0, 0}};
  glBufferData(GL_ARRAY_BUFFER, sizeof(corners), corners, GL_STREAM_DRAW);
  glBindTexture(GL_TEXTURE_2D, texture);
  glDisable(GL_BLEND);
  glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_SHORT, nullptr);
  glEnable(GL_BLEND);
}

// --- What is kept

int Gpu::CountUnchanged(std::span<const Corner> corners, std::span<const Batch> batches) const {
  if (isBegun_ || isForgotten_ || size_ != last_.size || background_ != last_.background) return 0;
  int quads = static_cast<int>(std::ranges::mismatch(corners, last_.corners).in1 - corners.begin()) / 4;
  const auto [batch, before] = std::ranges::mismatch(batches, last_.batches);
  if (batch != batches.end()) quads = std::min(quads, batch->first);
  if (before != last_.batches.end()) quads = std::min(quads, before->first);
  return quads;
}

float Gpu::GetCoverage(int from, int end) const {
  float pixels = 0;
  for (int quad = from; quad < end; ++quad) {
    const Corner &a = last_.corners[quad * 4], &b = last_.corners[quad * 4 + 2];
    const auto length = [](float start, float stop, float most) {
      return std::clamp(std::max(start, stop), 0.f, most) - std::clamp(std::min(start, stop), 0.f, most);
    };
    pixels += length(a.x, b.x, size_.x) * length(a.y, b.y, size_.y);
  }
  return pixels / (size_.x * size_.y);
}

// A picture pays when it saves more than it costs to draw, and lasts when two frames have left it alone.
void Gpu::KeepUnchanged(int unchanged) {
  if (unchanged < keptQuads_) keptQuads_ = 0;
  const int steady = std::min(unchanged, std::exchange(unchangedQuads_, unchanged));
  const float cost = keptQuads_ > 0 ? 0 : 1;
  if (steady > keptQuads_ && GetCoverage(keptQuads_, steady) > cost + 0.5f) Keep(steady);
}

void Gpu::DrawOverKept(int end) {
  if (keptQuads_ > 0) FillWith(keptTexture_);
  glBufferData(GL_ARRAY_BUFFER, last_.corners.size() * sizeof(Corner), last_.corners.data(), GL_STREAM_DRAW);
  DrawQuads(last_.batches, keptQuads_, end);
}

void Gpu::Keep(int quads) {
  Begin();
  DrawOverKept(quads);
  if (!keptTexture_) keptTexture_ = MakeTexture(1, 1, std::array<std::uint32_t, 1>().data());
  glBindTexture(GL_TEXTURE_2D, keptTexture_);
  SetFilter(GL_NEAREST);
  const int width = static_cast<int>(drawn_.x), height = static_cast<int>(drawn_.y);
  glTexImage2D(GL_TEXTURE_2D, 0, format_, width, height, 0, format_, GL_UNSIGNED_BYTE, nullptr);
  glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, width, height);
  // Drivers may refuse to copy a window without alpha into this format, which is the fastest to draw.
  if (glGetError() != GL_NO_ERROR) glCopyTexImage2D(GL_TEXTURE_2D, 0, GL_RGB, 0, 0, width, height, 0);
  keptQuads_ = quads;
}

void Gpu::Read(const SDL_Rect& area, std::uint8_t* pixels, int pitch) {
  // What has been shown is no longer here.
  if (!isNew_) DrawLast();
  std::vector<std::uint8_t> read(static_cast<std::size_t>(area.w) * area.h * 4);
  glReadPixels(area.x, static_cast<int>(size_.y) - area.y - area.h, area.w, area.h, GL_RGBA, GL_UNSIGNED_BYTE,
               read.data());
  for (int y = 0; y < area.h; ++y) {
    const std::uint8_t* from = &read[static_cast<std::size_t>(area.h - 1 - y) * area.w * 4];
    for (int x = 0; x < area.w; ++x) std::copy_n(from + x * 4, 3, pixels + y * pitch + x * 3);
  }
}

void Gpu::Order(std::uint32_t* pixels, int count) const {
  if (format_ == GL_RGBA) return;
  for (std::uint32_t* pixel = pixels; pixel != pixels + count; ++pixel) {
    *pixel = (*pixel & 0xff00ff00) | (*pixel & 0xff) << 16 | (*pixel >> 16 & 0xff);
  }
}

unsigned Gpu::MakeTexture(int width, int height, std::uint32_t* pixels) {
  int largest = 0;
  glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
  if (std::max(width, height) > largest) return 0;
  Order(pixels, width * height);
  unsigned texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexImage2D(GL_TEXTURE_2D, 0, format_, width, height, 0, format_, GL_UNSIGNED_BYTE, pixels);
  SetFilter(GL_LINEAR);
  for (const GLenum edge : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glTexParameteri(GL_TEXTURE_2D, edge, GL_CLAMP_TO_EDGE);
  }
  return texture;
}

void Gpu::WriteTexture(unsigned texture, const SDL_Rect& area, std::uint32_t* pixels) {
  Forget();
  Order(pixels, area.w * area.h);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexSubImage2D(GL_TEXTURE_2D, 0, area.x, area.y, area.w, area.h, format_, GL_UNSIGNED_BYTE, pixels);
}

void Gpu::DeleteTexture(unsigned texture) {
  glDeleteTextures(1, &texture);
}

}  // namespace velomir
