#include "assets/download/AssetRecords.h"

#include "assets/download/SilentDownload.h"
#include "engine/object/ClassBuilder.h"
#include "engine/platform/Files.h"

namespace halcyon {

void MissAssetRecorder::RecordMissAsset(const std::string& path) {
    if (SilentDownload::GetInstance()->isOpen()) s_Paths.insert(path);
}
std::string MissAssetRecorder::GetMissAssetLogPath() {
    return Folders::Get().persistentData + "/MissAssetLog.txt";
}
void MissAssetRecorder::SaveMissAssetLog() {
    std::string text;
    for (const std::string& path : s_Paths)
        text += path + "\n";
    if (!text.empty()) Files::Write(GetMissAssetLogPath(), text);
}

void RecordLoadAsset::RecordAsset(const std::string& path) {
    if (path.starts_with("QuinceLua/") || path.starts_with("Config/")) return;
    if (s_Paths.insert(path).second) ++StatLoadCount;
}
void RecordLoadAsset::ClearAsset() {
    s_Paths.clear();
    StatLoadCount = 0;
}

HALCYON_DESCRIBE(MissAssetRecorder) {
    type.Method("RecordMissAsset", &MissAssetRecorder::RecordMissAsset)
        .Method("GetMissAssetLogPath", &MissAssetRecorder::GetMissAssetLogPath)
        .Method("SaveMissAssetLog", &MissAssetRecorder::SaveMissAssetLog);
}
HALCYON_DESCRIBE(RecordLoadAsset) {
    type.Method("RecordAsset", &RecordLoadAsset::RecordAsset)
        .Method("ClearAsset", &RecordLoadAsset::ClearAsset)
        .ReadOnly("StatLoadCount", &RecordLoadAsset::StatLoadCount)
        .Property("StatLoadSize", &RecordLoadAsset::StatLoadSize);
}

}  // namespace halcyon
