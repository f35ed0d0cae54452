// Packs, bundles and the manifest that lists them, as the builder writes and the game's resource system reads them.
//
// A folder of built content holds two zips, each put in place as a whole:
//   Main.zip         the install-time pack: under assets/assetpack/ the manifest (__info.json), the list of
//                    shipped files (_internal_files.txt) and every pack and bundle, stored, to be read in place
//   Application.zip  what the program itself carries: fonts, settings, database scripts, readable before any pack is
//
// Packs:    GROUP_webp@2x.zip  the pictures of a group: sprite lists and textures
//           GROUP.zip          its borders and layout: "mill {Position=-26 548}", a picture's middle from the screen's
//           _scripts.zip       the scripts
// Bundles:  NAME.bundle        stored zips whose entry names are asset paths
#pragma once
#include "platform/content/manifest.h"
#include "tools/content/pictures.h"

class Packs {
  public:
    void AddPictures(const PictureGroup& group, const std::vector<PictureFile>& files);
    // Into NAME.bundle. Throws BuildError when another asset has this path.
    void AddAsset(const std::string& bundle, const std::string& path, std::string bytes);
    void AddPack(const std::string& name, const std::string& group, std::string bytes, ResourceVariant variant);
    const std::string* FindSound(std::string_view name) const;  // "group:name"; null when there is none
    // The place of a type's and group's resources: "Audio", "preload", "Assets/GameData/audio/preload/".
    void AddKeyPath(const std::string& type, const std::string& group, const std::string& path);
    void AddToApplication(const std::string& path, std::string bytes);

    void Write(const std::filesystem::path& folder);
    // Files for a content server, for the players of an application version, as one more resources version if anything
    // changed: VERSION.version names it, RESOURCES/__info.json is its manifest, res/ holds all files under stored names.
    void Publish(const std::filesystem::path& folder, const std::string& version);

  private:
    void CloseBundles();
    struct File {
        std::string name, group, bytes;
        ResourceVariant variant;
        std::vector<std::string> contents;
    };
    std::string Manifest() const;

    std::vector<File> files_;
    std::map<std::string, std::map<std::string, std::string>> bundles_;  // name, path, bytes
    std::set<std::string> assets_;
    std::map<std::string, std::map<std::string, std::string>> keyPaths_;
    std::map<std::string, std::string> application_;
};
