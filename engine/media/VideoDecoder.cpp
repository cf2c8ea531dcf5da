/*
 * Turns an mp4 file in memory into a run of scaled pictures, with FFmpeg libraries that are loaded
 * on first use. Bytes pass from the memory file through the read and seek callbacks to the
 * container, whose packets feed the codec. Decoding stays one picture ahead: GetNextTime fills
 * `next` and tells its time, Advance makes it `current`, and Draw scales that one. After Rewind
 * the caller has to advance again up to the time it wants.
 */
#include "engine/media/VideoDecoder.h"

#include <dlfcn.h>
#include <utility>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/core/MemoryFile.h"
#include "engine/platform/System.h"

namespace halcyon {
namespace {

/// The video libraries bring some 150 others along. Loaded for the first video, they cost every other run
/// neither time nor memory.
struct Libraries {
    // Runs after the fields below are set, so the function pointer can be called here.
    Libraries() { av_log_set_level(AV_LOG_QUIET); }

    static void* Load(const char* name, int version) {
        if (void* library = System::LoadLibrary(name, version)) return library;
        throw Error(Format("videos need version {0} of {1}", version, name));
    }
    // Both handles stand before the functions, since fields are initialized in this order and each
    // lookup needs its handle.
    void* const formats = Load("avformat", LIBAVFORMAT_VERSION_MAJOR);
    void* const scaling = Load("swscale", LIBSWSCALE_VERSION_MAJOR);

// dlsym also searches what a library depends on, so the avformat handle yields the functions of
// avcodec and avutil too.
#define FROM(library, name) \
    const decltype(&::name) name = reinterpret_cast<decltype(&::name)>(dlsym(library, #name))
    FROM(formats, av_find_best_stream);
    FROM(formats, av_find_input_format);
    FROM(formats, av_frame_alloc);
    FROM(formats, av_frame_free);
    FROM(formats, av_free);
    FROM(formats, av_log_set_level);
    FROM(formats, av_malloc);
    FROM(formats, av_packet_alloc);
    FROM(formats, av_packet_free);
    FROM(formats, av_packet_unref);
    FROM(formats, av_read_frame);
    FROM(formats, av_seek_frame);
    FROM(formats, avcodec_alloc_context3);
    FROM(formats, avcodec_flush_buffers);
    FROM(formats, avcodec_free_context);
    FROM(formats, avcodec_open2);
    FROM(formats, avcodec_parameters_to_context);
    FROM(formats, avcodec_receive_frame);
    FROM(formats, avcodec_send_packet);
    FROM(formats, avformat_alloc_context);
    FROM(formats, avformat_close_input);
    FROM(formats, avformat_open_input);
    FROM(formats, avio_alloc_context);
    FROM(formats, avio_context_free);
    FROM(scaling, sws_freeContext);
    FROM(scaling, sws_getCachedContext);
    FROM(scaling, sws_scale);
#undef FROM
};

constexpr int kReadSize = 16384;
constexpr std::int64_t kMostPixels = 4096 * 4096;

int Read(void* file, std::uint8_t* to, int most) {
    // FFmpeg wants the end of the data told as AVERROR_EOF, not as a count of 0.
    const auto count = int(static_cast<MemoryFile*>(file)->Read(to, most));
    return count > 0 ? count : AVERROR_EOF;
}
std::int64_t Seek(void* file, std::int64_t by, int origin) {
    MemoryFile& memory = *static_cast<MemoryFile*>(file);
    // AVSEEK_SIZE asks for the size and moves nothing. AVSEEK_FORCE is a mere hint, taken off to
    // leave a plain origin.
    return origin & AVSEEK_SIZE ? memory.Size() : memory.Seek(by, origin & ~AVSEEK_FORCE);
}
// The container calls this when a format wants to open a further file; the refusal keeps it to the
// bytes in memory.
int RefuseToOpen(AVFormatContext*, AVIOContext**, const char*, int, AVDictionary**) {
    return AVERROR(EPERM);
}

const Libraries& GetLibraries() {
    // When loading throws, the static stays unset, so the next video tries again.
    static const Libraries libraries;
    return libraries;
}

}  // namespace

struct VideoDecoder::Parts {
    // The order of these fields matters: `av` comes first because the packet and the frames are
    // allocated through it, and `bytes` comes before `file`, which reads from them.
    const Libraries& av = GetLibraries();
    std::shared_ptr<const std::string> bytes;
    MemoryFile file;

    AVIOContext* reader = nullptr;
    AVFormatContext* container = nullptr;
    const AVStream* stream = nullptr;
    AVCodecContext* codec = nullptr;
    SwsContext* scaler = nullptr;
    AVPacket* packet = av.av_packet_alloc();
    AVFrame *current = av.av_frame_alloc(), *next = av.av_frame_alloc();
    bool hasNext = false;

    explicit Parts(std::shared_ptr<const std::string> video) : bytes(std::move(video)), file(*bytes) {}
    // Also cleans up after an Open that stopped halfway, as these calls accept null. The container
    // closes before its reader goes. The buffer is taken from the reader because FFmpeg may have
    // replaced the one it was given, and freeing the reader does not free it.
    ~Parts() {
        av.av_frame_free(&next);
        av.av_frame_free(&current);
        av.av_packet_free(&packet);
        av.sws_freeContext(scaler);
        av.avcodec_free_context(&codec);
        av.avformat_close_input(&container);
        if (reader) av.av_free(reader->buffer);
        av.avio_context_free(&reader);
    }

    // A failed avformat_open_input frees the container and sets it to null, so the destructor does
    // not free it twice.
    bool Open() {
        reader = av.avio_alloc_context(static_cast<std::uint8_t*>(av.av_malloc(kReadSize)), kReadSize, 0,
                                       &file, &Read, nullptr, &Seek);
        container = av.avformat_alloc_context();
        container->pb = reader;
        container->io_open = &RefuseToOpen;
        // The format is named, not guessed: some others are lists of files and addresses.
        if (av.avformat_open_input(&container, nullptr, av.av_find_input_format("mp4"), nullptr) < 0)
            return false;

        const AVCodec* kind = nullptr;
        const int number = av.av_find_best_stream(container, AVMEDIA_TYPE_VIDEO, -1, -1, &kind, 0);
        if (number < 0) return false;
        stream = container->streams[number];
        codec = av.avcodec_alloc_context3(kind);
        // Set before the codec opens, so that a file claiming a huge picture is refused instead of
        // taking the memory for it. The limit is 16,777,216 pixels, however they are spread over
        // width and height.
        codec->max_pixels = kMostPixels;
        return av.avcodec_parameters_to_context(codec, stream->codecpar) >= 0 &&
               av.avcodec_open2(codec, kind, nullptr) >= 0;
    }

    bool DecodeNext() {
        for (;;) {
            // One packet may give no picture or several, so the codec is asked first and fed only
            // when it answers EAGAIN. Any other failure, the end included, gives false.
            const int result = av.avcodec_receive_frame(codec, next);
            if (result != AVERROR(EAGAIN)) return result >= 0;
            // Behind the last packet the codec is told to give up the pictures that it still holds.
            const bool isRead = av.av_read_frame(container, packet) >= 0;
            // Packets of other streams, such as sound, count as taken without being sent.
            const bool isTaken = (isRead && packet->stream_index != stream->index) ||
                                 av.avcodec_send_packet(codec, isRead ? packet : nullptr) >= 0;
            av.av_packet_unref(packet);
            if (!isTaken) return false;
        }
    }
};

VideoDecoder::VideoDecoder(std::shared_ptr<const std::string> file)
    : m_Parts(std::make_unique<Parts>(std::move(file))) {
    // Decoding the first picture proves that the codec can read the file, and the picture waits in
    // `next` for the first Advance. An unknown duration is a negative number in FFmpeg, so it
    // fails the length test; the negated form refuses NaN as well.
    if (!m_Parts->Open() || !GetNextTime() || !(GetLength() > 0)) throw Error("this is no mp4 video");
}

VideoDecoder::~VideoDecoder() = default;

double VideoDecoder::GetLength() const {
    // Times count in units of the stream: a duration of 10240 at a time base of 1/10240 is 1
    // second.
    return double(m_Parts->stream->duration) * av_q2d(m_Parts->stream->time_base);
}

std::optional<double> VideoDecoder::GetNextTime() {
    Parts& parts = *m_Parts;
    // Asking again decodes nothing further while a picture waits.
    if (!parts.hasNext) parts.hasNext = parts.DecodeNext();
    if (!parts.hasNext) return std::nullopt;
    return double(parts.next->best_effort_timestamp) * av_q2d(parts.stream->time_base);
}

void VideoDecoder::Advance() {
    if (!GetNextTime()) return;
    // Swapping keeps both frames in use: the old current one is overwritten by the next decoding.
    std::swap(m_Parts->current, m_Parts->next);
    m_Parts->hasNext = false;
}

// Lands on a key frame, which may lie well before the time asked for. The flush drops pictures the
// codec still holds from the old place. `current` stays, so Draw gives the old picture until
// Advance.
void VideoDecoder::Rewind(double seconds) {
    Parts& parts = *m_Parts;
    parts.av.av_seek_frame(parts.container, parts.stream->index,
                           std::int64_t(seconds / av_q2d(parts.stream->time_base)), AVSEEK_FLAG_BACKWARD);
    parts.av.avcodec_flush_buffers(parts.codec);
    parts.hasNext = false;
}

bool VideoDecoder::Draw(Picture& picture) {
    Parts& parts = *m_Parts;
    const AVFrame& frame = *parts.current;
    // A frame has no data until the first Advance.
    if (!frame.data[0] || picture.texels.empty()) return false;
    // Reuses the scaler while sizes and format stay the same, and replaces it otherwise.
    parts.scaler = parts.av.sws_getCachedContext(
        parts.scaler, frame.width, frame.height, AVPixelFormat(frame.format), picture.width, picture.height,
        AV_PIX_FMT_RGBA, SWS_BILINEAR | SWS_FULL_CHR_H_INT | SWS_ACCURATE_RND, nullptr, nullptr, nullptr);
    if (!parts.scaler) return false;
    // Videos count their rows from the top.
    std::uint8_t* const rows[4] = {&picture.At(0, picture.height - 1).r};
    // Writing starts at the last row in memory and goes backwards: a width of 20 at four bytes a
    // texel gives -80. RGBA has a single plane, so the other entries stay zero.
    const int strides[4] = {-picture.width * int(sizeof(Color32))};
    return parts.av.sws_scale(parts.scaler, frame.data, frame.linesize, 0, frame.height, rows, strides) > 0;
}

}  // namespace halcyon
