/*
 * Opens a file once to prove that it decodes and to learn its length, then returns a maker whose
 * clips share the same bytes. What fails becomes a report when the maker runs.
 */
#include "engine/media/VideoClip.h"

#include "engine/core/Error.h"
#include "engine/media/VideoDecoder.h"
#include "engine/object/ClassBuilder.h"

namespace halcyon {

AssetMaker VideoClip::Prepare(std::string bytes) {
    const auto file = std::make_shared<const std::string>(std::move(bytes));
    try {
        // The decoder lives only for this expression; the clip keeps bytes and length.
        return [file, length = VideoDecoder(file).GetLength()](FieldReader&) {
            const auto clip = Make<VideoClip>();
            clip->m_File = file;
            clip->m_Length = length;
            return clip;
        };
    } catch (const Error& error) {
        return [problem = std::string(error.Message())](FieldReader& reader) {
            reader.Report(problem);
            return Make<VideoClip>();
        };
    }
}

void VideoClip::FreeResources() {
    m_File.reset();
    m_Length = 0;
}

HALCYON_DESCRIBE(VideoClip) {
    type.Property("length", &VideoClip::GetLength);
}

}  // namespace halcyon
