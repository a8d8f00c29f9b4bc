/*
 * Decodes a Theora film that lies wholly in memory and keeps its latest picture as RGBA. The
 * decoder takes pages from the Ogg container, packets from the pages and pictures from the
 * packets. Opening it reads the headers and stops with the first picture's packet in hand. Update
 * then decodes as many packets as the time calls for, and converts only the last result.
 */
#include "reserve/media/theora_clip.h"

#include <theora/theoradec.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>
#include <vector>

namespace velomir {
namespace {

constexpr ogg_uint32_t kLargest = 4096;  // pixels a side

// Turns video-range colour into bytes with red lowest. With u and v at 128, y = 16 gives 0 in each
// colour and y = 235 gives 255. The added 0.5 rounds.
std::uint32_t ToRgba(int y, int u, int v) {
  const float light = 1.164f * static_cast<float>(y - 16), blue = static_cast<float>(u - 128),
              red = static_cast<float>(v - 128);
  const auto byte = [](float value) {
    return static_cast<std::uint32_t>(std::clamp(value + 0.5f, 0.f, 255.f));
  };
  return byte(light + 1.596f * red) | byte(light - 0.392f * blue - 0.813f * red) << 8 |
         byte(light + 2.017f * blue) << 16 | 0xff000000;
}

}  // namespace

// The libraries' own records, which know where in the film they are.
struct TheoraClip::Decoder {
  ogg_sync_state bytes;
  ogg_stream_state stream;
  bool hasStream = false;
  th_info info;
  th_comment comment;
  th_setup_info* setup = nullptr;
  th_dec_ctx* context = nullptr;
  ogg_packet packet;
  bool hasPacket = false;

  explicit Decoder(const std::string& film) {
    ogg_sync_init(&bytes);
    th_info_init(&info);
    th_comment_init(&comment);
    std::memcpy(ogg_sync_buffer(&bytes, static_cast<long>(film.size())), film.data(), film.size());
    ogg_sync_wrote(&bytes, static_cast<long>(film.size()));
  }
  // Also runs when Open failed, so context and setup may still be null, which their free functions
  // accept. The stream has a flag instead, as it is a plain record that may never have been
  // initialised.
  ~Decoder() {
    th_decode_free(context);
    th_setup_free(setup);
    th_comment_clear(&comment);
    th_info_clear(&info);
    if (hasStream) ogg_stream_clear(&stream);
    ogg_sync_clear(&bytes);
  }
  Decoder(const Decoder&) = delete;

  // The first stream that begins as a film does; sound and others are passed over.
  bool Open() {
    ogg_page page;
    while (!hasStream && ogg_sync_pageout(&bytes, &page) == 1) {
      // In Ogg the first pages of all streams come before any others, so here no film can follow.
      if (!ogg_page_bos(&page)) return false;
      ogg_stream_init(&stream, ogg_page_serialno(&page));
      ogg_stream_pagein(&stream, &page);
      hasStream = ogg_stream_packetout(&stream, &packet) == 1 &&
                  th_decode_headerin(&info, &comment, &setup, &packet) > 0;
      // Cleared at once, because the next round initialises the same record again.
      if (!hasStream) ogg_stream_clear(&stream);
    }
    // The library returns more than 0 for a header, 0 for the first picture's packet and less for
    // an error. Starting at 1 makes a film that ends within its headers fail the check below.
    int kind = 1;
    while (kind > 0 && Next()) kind = th_decode_headerin(&info, &comment, &setup, &packet);
    const bool isSound = kind == 0 && std::max(info.pic_width, info.pic_height) <= kLargest &&
                         std::max(info.frame_width, info.frame_height) <= kLargest &&
                         info.fps_numerator > 0 && info.fps_denominator > 0;
    context = isSound ? th_decode_alloc(&info, setup) : nullptr;
    // The packet that ended the loop is not decoded yet; Update must take it before it calls Next.
    hasPacket = true;  // the first picture
    return context;
  }
  bool Next() {
    ogg_page page;
    while (hasStream && ogg_stream_packetout(&stream, &packet) != 1) {
      // The whole film was handed over at the start, so no further page means the end.
      if (ogg_sync_pageout(&bytes, &page) != 1) return hasPacket = false;
      ogg_stream_pagein(&stream, &page);  // refuses those of other streams
    }
    return hasPacket = hasStream;
  }
  float GetRate() const { return static_cast<float>(info.fps_numerator) / info.fps_denominator; }
};

TheoraClip::TheoraClip(const VideoClip& film) : name_(film.name) {
  if (film) decoder_ = std::make_unique<Decoder>(*film.content);
  if (!decoder_ || !decoder_->Open()) throw std::invalid_argument("there is no film " + film.name);
  // Picture 0 is due at time 0, so this call decodes it.
  Update(0);
}

TheoraClip::~TheoraClip() = default;

void TheoraClip::Update(float seconds) {
  time_ += seconds;
  bool isNew = false;
  // Every packet is decoded in turn, since later pictures build on earlier ones. At 25 pictures a
  // second and 0.1 seconds, 2.5 are due: numbers 0, 1 and 2, which leaves shown_ at 3.
  for (; decoder_->hasPacket && static_cast<float>(shown_) <= time_ * decoder_->GetRate(); decoder_->Next()) {
    // A packet that only repeats the last picture returns another value; it counts as shown but
    // needs no conversion.
    isNew |= th_decode_packetin(decoder_->context, &decoder_->packet, nullptr) == 0;
    ++shown_;
  }
  if (isNew) Show();
}

bool TheoraClip::IsOver() const {
  // The last picture gets its full time: 50 pictures at 25 a second are over at 2 seconds.
  return !decoder_->hasPacket && time_ * decoder_->GetRate() >= static_cast<float>(shown_);
}

void TheoraClip::Show() {
  th_ycbcr_buffer planes;
  if (th_decode_ycbcr_out(decoder_->context, planes) != 0) return;
  const th_info& info = decoder_->info;
  const int across = info.pixel_fmt != TH_PF_444,
            down = info.pixel_fmt == TH_PF_420;  // halves of the colours
  const int width = static_cast<int>(info.pic_width), height = static_cast<int>(info.pic_height);
  std::vector<std::uint32_t> pixels;
  pixels.reserve(static_cast<std::size_t>(width) * height);
  for (int row = 0; row < height; ++row) {
    // The visible part lies inside a larger coded frame. Its offset is added before halving, so
    // that light and colour stay aligned: in 4:2:0, x = 5 and y = 3 read the colour at 2 and 1.
    const int y = row + static_cast<int>(info.pic_y);
    const unsigned char* const light = planes[0].data + y * planes[0].stride;
    const unsigned char* const blue = planes[1].data + (y >> down) * planes[1].stride;
    const unsigned char* const red = planes[2].data + (y >> down) * planes[2].stride;
    for (int column = 0; column < width; ++column) {
      const int x = column + static_cast<int>(info.pic_x);
      pixels.push_back(ToRgba(light[x], blue[x >> across], red[x >> across]));
    }
  }
  picture_ = Pictures::FromPixels(width, height, pixels.data(), name_);
}

}  // namespace velomir
