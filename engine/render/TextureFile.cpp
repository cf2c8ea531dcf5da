/*
 * Builds a texture from a description that names a picture and its settings. ReadFields fills a
 * TextureFile by the names given at the end, and ReadTexture copies the picture into a new
 * texture, so the source keeps its own settings.
 */
#include "engine/render/TextureFile.h"

#include "engine/object/ClassBuilder.h"
#include "engine/render/Texture.h"

namespace halcyon {

struct TextureFile {
    HALCYON_PLAIN(TextureFile)
    Ptr<Texture> picture;
    bool repeat = false, smooth = true, mipmaps = false, premultiplied = false, readable = true;
};

Ptr<Asset> ReadTexture(const DataNode& data, FieldReader& reader) {
    TextureFile file;
    ReadFields(TypeOf<TextureFile>(), &file, data, reader);
    if (!file.picture) throw Error("\"picture\" is missing");

    // Made for its settings; SetPicture below replaces the texels but keeps these.
    const auto texture = Make<Texture>(TextureInfo{.width = file.picture->GetWidth(),
                                                   .height = file.picture->GetHeight(),
                                                   .isSmooth = file.smooth,
                                                   .isRepeated = file.repeat,
                                                   .hasMipmaps = file.mipmaps});
    texture->SetPicture(file.picture->GetPicture());
    // After SetPicture, which clears the premultiplied flag, and before the copy is given up, from
    // which the colours are computed.
    if (file.premultiplied) texture->Premultiply();
    // Nothing has been uploaded yet, so this marks the copy for the first Prepare to free.
    if (!file.readable) texture->DropReadableCopy();
    return texture;
}

HALCYON_DESCRIBE(TextureFile) {
    type.Stored("picture", &TextureFile::picture)
        .Stored("repeat", &TextureFile::repeat)
        .Stored("smooth", &TextureFile::smooth)
        .Stored("mipmaps", &TextureFile::mipmaps)
        .Stored("premultiplied", &TextureFile::premultiplied)
        .Stored("readable", &TextureFile::readable);
}

}  // namespace halcyon
