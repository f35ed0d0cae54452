// URLs on the content server. If access is restricted, a URL is signed: it ends with a policy (what may be downloaded
// until when), its signature and the id of the key pair. For a public server, it just ends with "?".
#pragma once
#include <mutex>
#include <optional>
#include <string>

#include "platform/base/time.h"

namespace DeduzUrazod {

// Thread-safe.
class IUrlProvider {
  public:
    virtual ~IUrlProvider() = default;
    // Returns an empty string if the URL can't be signed.
    virtual std::string GetUrl(const std::string& pathToResource, bool usePolicy) const = 0;
    virtual void UpdatePolicy() = 0;  // called after the server has rejected the current one
};

class CloudFrontSecurityProvider {
  public:
    // `privateKeyId` is Base64; if it is empty, nothing is signed. Decoded, it is both the password and the salt with
    // which a Cipher has encrypted the key. Throws std::invalid_argument if that can't be decrypted.
    CloudFrontSecurityProvider(const std::string& privateKeyId, const std::string& privateKey);

    std::string GetUrl(const std::string& pathToResource) const;
    // Creates a policy for one path, or for everything below it if it ends with "/*". Returns nullopt without a key, or
    // if `minutes` isn't positive.
    std::optional<std::string> GeneratePolicy(const std::string& pathToResourceGroup, int minutes) const;
    std::optional<std::string> GeneratePolicy(const std::string& pathToResourceGroup, DateTime expires) const;
    std::string GetSignedUrl(const std::string& pathToResource, const std::optional<std::string>& policy) const;
    // With a policy for this path only, from now on or until a moment. Returns nullopt if there can't be one.
    template <class Time>
    std::optional<std::string> GetSignedUrl(const std::string& pathToResource, Time expires) const {
        const auto policy = GeneratePolicy(pathToResource, expires);
        return policy ? std::optional(GetSignedUrl(pathToResource, policy)) : std::nullopt;
    }

  private:
    std::string keyId_, privateKey_;
};

// Uses one policy for all files of a group, such as "game/*". Without a group, each URL has a policy of its own.
class SecureUpdatesUrlProvider final : public IUrlProvider {
  public:
    explicit SecureUpdatesUrlProvider(int minutes, std::string groupPathWithMask = {});
    std::string GetUrl(const std::string& pathToResource, bool usePolicy) const override;
    void UpdatePolicy() override;

  private:
    CloudFrontSecurityProvider security_;
    int minutes_;
    std::string group_;
    mutable std::mutex mutex_;
    std::optional<std::string> policy_;
};

}  // namespace DeduzUrazod
