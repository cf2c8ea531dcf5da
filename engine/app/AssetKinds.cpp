/*
 * Maps the extension of a content file to the asset type it yields and the code that reads it.
 * Reading has two stages: a preparing function takes the raw bytes and returns an AssetMaker, and
 * calling that with a FieldReader builds the asset. Pictures and sounds are decoded in the first
 * stage and JSON is checked there, while fonts and float textures wait for the second. Some kinds
 * can also be turned into a second type, such as a texture into a sprite.
 */
#include <algorithm>

#include "engine/animation/AnimationClip.h"
#include "engine/asset/AssetKind.h"
#include "engine/asset/DataAsset.h"
#include "engine/asset/TextAsset.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/media/VideoClip.h"
#include "engine/object/DataNode.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshFile.h"
#include "engine/render/Picture.h"
#include "engine/render/Shader.h"
#include "engine/render/Sprite.h"
#include "engine/render/TextureFile.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/SceneTemplate.h"
#include "engine/skeleton/GPUAnimationAsset.h"
#include "engine/text/Font.h"
#include "engine/ui/FontSet.h"

namespace halcyon {
namespace {

// ---- Content that is written as JSON ----

template <Ptr<Asset> (*Make)(const DataNode& data, FieldReader& reader)>
AssetMaker Data(std::string bytes) {
    // Shared and constant, so copies of the maker read the same bytes and each call finds them
    // whole.
    const auto packed = std::make_shared<const std::string>(std::move(bytes));
    // Runs while preparing, before there is a maker to call.
    DataNode(*packed).Check();
    return [packed](FieldReader& reader) { return Make(DataNode(*packed), reader); };
}

/// A class whose stored fields are all there is to it.
template <class T>
Ptr<Asset> MakeObject(const DataNode& data, FieldReader& reader) {
    const auto object = Make<T>();
    ReadFields(TypeOf<T>(), static_cast<Object*>(object.Get()), data, reader);
    return object;
}

// ---- Content that is packed as it is ----

template <class T>
AssetMaker Bytes(std::string bytes) {
    // Held by pointer because a lambda's captures are const in its body and the bytes could not be
    // moved out of one.
    const auto shared = std::make_shared<std::string>(std::move(bytes));
    return [shared](FieldReader&) {
        const auto object = Make<T>();
        object->Load(std::move(*shared));
        return object;
    };
}

AssetMaker PreparePicture(std::string bytes) {
    // Decoding has to come before the bytes are moved into the maker, which hands them to the
    // texture along with the pixels.
    const auto picture = std::make_shared<const Picture>(DecodePicture(bytes));
    return [picture, file = std::move(bytes)](FieldReader&) { return Make<Texture>(*picture, file); };
}
AssetMaker PrepareFloats(std::string bytes) {
    return [bytes = std::move(bytes)](FieldReader&) { return FloatTextureFile::Read(bytes); };
}
// The cast rests on the table: this function stands only in rows whose first type is Texture.
Ptr<Asset> MakeSprite(const Ptr<Asset>& texture) {
    return Make<Sprite>(texture.As<Texture>(), Rect{});
}
/// For whoever asks for the texture of a picture that shares one with others.
Ptr<Asset> MakeTexture(const Ptr<Asset>& asset) {
    const Ptr<Sprite> sprite = asset.As<Sprite>();
    // The new texture is made from the sprite's picture, which needs pixels that can be read;
    // otherwise the answer is null.
    if (!sprite->GetTexture() || !sprite->GetTexture()->IsReadable()) return nullptr;
    return Make<Texture>(sprite->GetPicture());
}

AssetMaker PrepareSound(std::string bytes) {
    return [sound = ReadSound(bytes)](FieldReader&) { return Make<AudioClip>(sound); };
}

/// One for all of Chinese has 20 MB, of which a screen needs a few pages.
AssetMaker PrepareFont(SharedBytes bytes) {
    return [bytes](FieldReader&) { return Make<FontFile>(std::make_shared<const Font>(bytes)); };
}

// The flag is true in exactly the rows read through Data, so .json, handed out as text, has false.
// The last two entries of the longer rows are the second type and the function that converts to
// it. Lookup takes the first row that fits, so an extension belongs here once.
const AssetKind kKinds[] = {
    {".prefab", true, &TypeOf<ObjectTemplate>, &Data<&ObjectTemplate::Read>},
    {".scene", true, &TypeOf<SceneTemplate>, &Data<&SceneTemplate::Read>},
    {".asset", true, &TypeOf<DataAsset>, &Data<&DataAsset::Read>},
    {".tlgraph", true, &TypeOf<DataAsset>, &Data<&DataAsset::Read>},
    {".png", false, &TypeOf<Texture>, &PreparePicture, &TypeOf<Sprite>, &MakeSprite},
    {".jpg", false, &TypeOf<Texture>, &PreparePicture, &TypeOf<Sprite>, &MakeSprite},
    {".texture", true, &TypeOf<Texture>, &Data<&ReadTexture>, &TypeOf<Sprite>, &MakeSprite},
    {".floats", false, &TypeOf<Texture>, &PrepareFloats},
    {".sprite", true, &TypeOf<Sprite>, &Data<&MakeObject<Sprite>>, &TypeOf<Texture>, &MakeTexture},
    {".anim", true, &TypeOf<AnimationClip>, &Data<&MakeObject<AnimationClip>>},
    {".mat", true, &TypeOf<Material>, &Data<&MakeObject<Material>>},
    {".mesh", true, &TypeOf<Mesh>, &Data<&ReadMesh>},
    {".shader", false, &TypeOf<Shader>, &Bytes<Shader>},
    {".ttf", false, &TypeOf<FontFile>, &PrepareFont},
    {".otf", false, &TypeOf<FontFile>, &PrepareFont},
    {".ttc", false, &TypeOf<FontFile>, &PrepareFont},
    {".fontsettings", true, &TypeOf<FontSet>, &Data<&MakeObject<FontSet>>},
    {".mp3", false, &TypeOf<AudioClip>, &PrepareSound},
    {".mp4", false, &TypeOf<VideoClip>, &VideoClip::Prepare},
    {".bytes", false, &TypeOf<TextAsset>, &Bytes<TextAsset>},
    {".txt", false, &TypeOf<TextAsset>, &Bytes<TextAsset>},
    {".json", false, &TypeOf<TextAsset>, &Bytes<TextAsset>},
    {".lua", false, &TypeOf<TextAsset>, &Bytes<TextAsset>},
};

}  // namespace

// The dot is part of the extension and case does not count: .PNG finds the .png row, png finds
// none.
const AssetKind* AssetKind::Find(std::string_view extension) {
    const auto kind = std::ranges::find_if(
        kKinds, [&](const AssetKind& kind) { return Text::EqualIgnoringCase(kind.extension, extension); });
    return kind == std::end(kKinds) ? nullptr : kind;
}

}  // namespace halcyon
