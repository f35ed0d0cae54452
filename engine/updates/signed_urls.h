// Addresses on the content server. One that lets only this game in, and only for a while, is signed: it ends with a policy,
// which names what may be loaded until when, its signature and the pair of keys. A server that lets everybody in gets the
// same address with a bare "?".
#pragma once
#include <optional>
#include <string>

#include "platform/base/time.h"

namespace DeduzUrazod {

class IUrlProvider {
  public:
    virtual ~IUrlProvider() = default;
    virtual std::string GetUrl(const std::string& pathToResource, bool usePolicy) const = 0;
    virtual void UpdatePolicy() = 0;  // the server wants a newer one
};

class CloudFrontSecurityProvider {
  public:
    // `privateKeyId` is Base64; an empty one signs nothing. It is also the password under which a Cipher with that salt has
    // sealed the key. Throws std::invalid_argument when that doesn't open.
    CloudFrontSecurityProvider(const std::string& privateKeyId, const std::string& privateKey);

    std::string GetUrl(const std::string& pathToResource) const;
    // For one path, or for all below one that ends with "/*". Nothing without a key, or when it would have ended already.
    std::optional<std::string> GeneratePolicy(const std::string& pathToResourceGroup, int minutes) const;
    std::optional<std::string> GeneratePolicy(const std::string& pathToResourceGroup, DateTime expires) const;
    std::string GetSignedUrl(const std::string& pathToResource, const std::optional<std::string>& policy) const;

  private:
    std::string keyId_, privateKey_;
};

// One policy for everything of this game.
class SecureUpdatesUrlProvider final : public IUrlProvider {
  public:
    SecureUpdatesUrlProvider(int minutes, std::string groupPathWithMask);
    std::string GetUrl(const std::string& pathToResource, bool usePolicy) const override;
    void UpdatePolicy() override;

  private:
    CloudFrontSecurityProvider security_;
    int minutes_;
    std::string group_;
    std::optional<std::string> policy_;
};

}  // namespace DeduzUrazod
