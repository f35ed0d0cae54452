// Packs, bundles and the manifest that lists them, in the format of the game's resource system.
//
// A folder of built content contains two zips, each of which is replaced atomically:
//   Main.zip         the install-time pack: under assets/assetpack/ the manifest (__info.json), the list of shipped files
//                    (_internal_files.txt) and all packs and bundles, uncompressed, so that they can be read in place
//   Application.zip  files of the application itself, available before any pack: fonts, settings, database scripts
//
// Packs:    GROUP_webp@2x.zip  the pictures of a group: sprite lists and textures
//           GROUP.zip          its borders and layout: "mill {Position=-26 548}", the picture's centre relative to that
//                              of the screen
//           _scripts.zip       the scripts
// Bundles:  NAME.bundle        uncompressed zips whose entry names are asset paths
#pragma once
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "platform/content/manifest.h"
#include "tools/content/pictures.h"

class Packs {
  public:
    void AddPictures(const PictureGroup& group, const std::vector<PictureFile>& files);
    // Adds an asset to NAME.bundle. Throws BuildError if the path is already taken.
    void AddAsset(const std::string& bundle, const std::string& path, std::string bytes);
    void AddPack(const std::string& name, const std::string& group, std::string bytes, pond::ResourceVariant variant);
    // Registers the folder for resources of a type and group: "Audio", "preload", "Assets/GameData/audio/preload/".
    void AddKeyPath(const std::string& type, const std::string& group, const std::string& path);
    void AddToApplication(const std::string& path, std::string bytes);

    void Write(const std::filesystem::path& folder);
    // Writes the files for a content server, for players of one application version. If anything has changed, adds a
    // new resources version: VERSION.version contains its name, RESOURCES/__info.json is its manifest, res/ contains
    // all files with their digests in the names. Throws BuildError if `types` or the application's own files differ from
    // those of the last time, which VERSION.program identifies: players of this version don't have them. Also throws if
    // players would lose progress (progress.h), except that earlier content can always be published again. Returns the
    // resources version.
    std::string Publish(const std::filesystem::path& folder, const std::string& version, const std::string& types,
                        const std::string& progress);

  private:
    void CloseBundles();
    struct File {
        std::string name, group, bytes;
        pond::ResourceVariant variant;
        std::vector<std::string> contents;
    };
    std::string Manifest() const;

    std::vector<File> files_;
    std::map<std::string, std::map<std::string, std::string>> bundles_;  // name, path, bytes
    std::set<std::string> assets_;
    std::map<std::string, std::map<std::string, std::string>> keyPaths_;
    std::map<std::string, std::string> application_;
};
