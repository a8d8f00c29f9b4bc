/*
 * Compresses stereo samples to Vorbis and writes them in Ogg pages as they fill up. WriteOgg
 * drives one Encoder, whose calls have a fixed order: Tag, Start, Add as often as needed, then
 * Finish. Samples pass from Add through Encode, which turns them into packets, to WritePages,
 * which puts them in the file. A loop goes in as a faded-in copy of its end, the whole sound and a
 * copy of its beginning.
 */
#include "ogg.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <string>

namespace velomir::sound {
namespace {

// On the Vorbis scale a higher quality makes a larger file; loops get the lower one.
constexpr float kMusicQuality = 0.2f;
constexpr float kEffectQuality = 0.5f;
constexpr std::size_t kOverlap = kRate / 2;

class Encoder {
 public:
  Encoder(const std::filesystem::path& file, float quality) : file_(file, std::ios::binary) {
    vorbis_info_init(&info_);
    if (vorbis_encode_init_vbr(&info_, 2, kRate, quality) != 0)
      throw std::runtime_error("the encoder doesn't start");
    vorbis_comment_init(&comment_);
  }
  // Goes backwards through the setup: the block refers to the state and the state to the info, so
  // the info must go last.
  ~Encoder() {
    ogg_stream_clear(&stream_);
    vorbis_block_clear(&block_);
    vorbis_dsp_clear(&state_);
    vorbis_comment_clear(&comment_);
    vorbis_info_clear(&info_);
  }

  // Must come before Start, which writes the comments into the file's header.
  void Tag(const char* name, std::size_t value) {
    vorbis_comment_add_tag(&comment_, name, std::to_string(value).c_str());
  }

  void Start() {
    vorbis_analysis_init(&state_, &info_);
    vorbis_block_init(&state_, &block_);
    ogg_stream_init(&stream_, 1);
    ogg_packet head, comment, codes;
    vorbis_analysis_headerout(&state_, &comment_, &head, &comment, &codes);
    for (ogg_packet* packet : {&head, &comment, &codes}) ogg_stream_packetin(&stream_, packet);
    // Flushes even a page that isn't full, because Vorbis audio has to begin on a fresh page after
    // the three headers.
    WritePages(true);
  }

  // The count must be above 0, since the library takes 0 for the end of the stream, as Finish uses
  // it.
  void Add(const float* left, const float* right, std::size_t count) {
    float** buffer = vorbis_analysis_buffer(&state_, count);
    std::copy_n(left, count, buffer[0]);
    std::copy_n(right, count, buffer[1]);
    vorbis_analysis_wrote(&state_, count);
    Encode();
  }

  void Finish() {
    vorbis_analysis_wrote(&state_, 0);
    Encode();
    WritePages(true);
    // A stream keeps its failed state, so this one check also catches a file that didn't open and
    // any earlier write that failed.
    if (!file_.flush()) throw std::runtime_error("the file can't be written");
  }

 private:
  void Encode() {
    while (vorbis_analysis_blockout(&state_, &block_) == 1) {
      vorbis_analysis(&block_, nullptr);
      vorbis_bitrate_addblock(&block_);
      ogg_packet packet;
      while (vorbis_bitrate_flushpacket(&state_, &packet)) ogg_stream_packetin(&stream_, &packet);
      WritePages(false);
    }
  }
  void WritePages(bool all) {
    ogg_page page;
    while (all ? ogg_stream_flush(&stream_, &page) : ogg_stream_pageout(&stream_, &page)) {
      file_.write(reinterpret_cast<char*>(page.header), page.header_len);
      file_.write(reinterpret_cast<char*>(page.body), page.body_len);
    }
  }

  std::ofstream file_;
  vorbis_info info_;
  vorbis_comment comment_;
  vorbis_dsp_state state_{};
  vorbis_block block_{};
  ogg_stream_state stream_{};
};

}  // namespace

void WriteOgg(const std::filesystem::path& file, const Stereo& sound, bool isLoop) {
  Encoder encoder(file, isLoop ? kMusicQuality : kEffectQuality);
  const std::size_t overlap = isLoop ? std::min(kOverlap, sound.Size()) : 0;
  if (isLoop) {
    // The copy of the end comes first, so the loop starts right after it. Ten seconds of sound
    // give a start of 22050 and a length of 441000, in a file of 485100 samples.
    encoder.Tag("LOOPSTART", overlap);
    encoder.Tag("LOOPLENGTH", sound.Size());
  }
  encoder.Start();
  const float* left = sound.left.data();
  const float* right = sound.right.data();
  const std::size_t size = sound.Size();
  if (isLoop) {
    Samples leadLeft(left + size - overlap, left + size), leadRight(right + size - overlap, right + size);
    // The file begins in the middle of the sound, so it fades in rather than starting with a jump.
    for (std::size_t i = 0; i < overlap; ++i) {
      leadLeft[i] *= float(i) / overlap;
      leadRight[i] *= float(i) / overlap;
    }
    encoder.Add(leadLeft.data(), leadRight.data(), overlap);
  }
  constexpr std::size_t kChunk = 4096;
  for (std::size_t i = 0; i < size; i += kChunk) encoder.Add(left + i, right + i, std::min(kChunk, size - i));
  if (isLoop) encoder.Add(left, right, overlap);
  encoder.Finish();
}

}  // namespace velomir::sound
