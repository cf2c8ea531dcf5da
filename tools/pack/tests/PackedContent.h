/*
 * Writes test files into a temporary folder, packs them and sets the client up to read the result.
 * The calls go in the order Write, Pack, Use, since Use opens the built-in file that Pack makes;
 * packer and client share one key. The folder is held by the object, so keep the object while its
 * content is in use.
 */
#pragma once

#include <span>

#include "assets/store/VersionManager.h"
#include "engine/asset/Assets.h"
#include "engine/asset/tests/TestContent.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/TemporaryFolder.h"
#include "framework/constants/VersionConfig.h"
#include "tools/pack/Packer.h"

namespace halcyon::test {

/// Content as players get it, for tests that load it as the client does.
class PackedContent {
public:
    const std::string& GetFolder() const { return m_Folder.path; }
    std::string GetSource() const { return m_Folder.path + "/source"; }
    bool IsPacked() const { return Files::Exists(BuiltIn()); }

    void Write(std::span<const TestFile> files) const {
        for (const TestFile& file : files) {
            const std::string path = GetSource() + "/" + file.path;
            // rfind finds a slash even for a bare name, as the source folder stands in front.
            Files::MakeFolder(path.substr(0, path.rfind('/')));
            Files::Write(path, file.text);
        }
    }
    void Pack() const {
        Packer packer;
        packer.sources = {GetSource()};
        packer.output = GetFolder();
        packer.builtInFile = BuiltIn();
        packer.key = kKey;
        packer.Run();
    }
    /// As a client that starts with it and keeps its own files in `persistentData`.
    void Use(const std::string& persistentData) const {
        // Starts from the present folders, so those not set here stay.
        Folders folders = Folders::Get();
        folders.persistentData = persistentData;
        folders.streamingAssets = GetFolder();
        Folders::Set(folders);
        VersionConfig::BundleEncryptKey = kKey;
        Assets::OpenBuiltIn(BuiltIn());
        VersionManager::GetInstance()->InitAppBundleMap();
    }

private:
    static constexpr const char* kKey = "abcdefghijklmnop";
    std::string BuiltIn() const { return m_Folder.path + "/builtin"; }
    const TemporaryFolder m_Folder;
};

}  // namespace halcyon::test
