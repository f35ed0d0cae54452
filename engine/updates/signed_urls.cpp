/*
 * Builds the URLs of content and, if there is a private key, signs them with a CloudFront custom
 * policy. The key is decrypted once, on construction; GeneratePolicy turns a path and an end time
 * into a query string, which GetSignedUrl appends to the plain URL. SecureUpdatesUrlProvider keeps
 * one such string for a group of files until UpdatePolicy replaces it, and its mutex guards just
 * that string.
 */
#include "engine/updates/signed_urls.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/core/parsing.h"
#include "engine/updates/cipher.h"
#include "platform/base/log.h"
#include "platform/digests/digests.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {
namespace {

// Returns Base64 with replacements for the characters that have a meaning in URLs.
std::string GetUrlSafeString(std::string_view bytes) {
    std::string text = digests::Base64(bytes);
    // CloudFront expects exactly these replacements in the query: "a+b/c=" becomes "a-b~c_".
    for (const auto& [from, to] : {std::pair('+', '-'), {'=', '_'}, {'/', '~'}}) std::ranges::replace(text, from, to);
    return text;
}

}  // namespace

CloudFrontSecurityProvider::CloudFrontSecurityProvider(const std::string& privateKeyId, const std::string& privateKey) {
    if (privateKeyId.empty()) return;
    // Invalid Base64 gives an empty id, which the check below refuses together with a failed
    // decryption.
    keyId_ = digests::FromBase64(privateKeyId).value_or("");
    const auto opened = Cipher(keyId_).Decrypt(privateKey, keyId_);
    if (keyId_.empty() || !opened) throw std::invalid_argument("The private key for signing URLs can't be decrypted");
    privateKey_ = *opened;
    (void)digests::Signature(privateKey_, "", digests::Kind::Sha1);  // throws if the key is invalid
}

std::string CloudFrontSecurityProvider::GetUrl(const std::string& pathToResource) const {
    return TheEnvironment().Url("content", "/" + pathToResource);
}

std::optional<std::string> CloudFrontSecurityProvider::GeneratePolicy(const std::string& pathToResourceGroup,
                                                                      int minutes) const {
    if (minutes > 0) return GeneratePolicy(pathToResourceGroup, TheEnvironment().UtcNow() + TimeSpan::Minutes(minutes));
    LogError("CloudFrontSecurityProvider. Incorrect expiration time. {}", minutes);
    return {};
}

std::optional<std::string> CloudFrontSecurityProvider::GeneratePolicy(const std::string& pathToResourceGroup,
                                                                      DateTime expires) const {
    if (privateKey_.empty()) return {};
    // Doubled braces are fmt's escapes for single ones, so only the resource and the end time are
    // filled in.
    const std::string policy =
        fmt::format(R"({{"Statement":[{{"Resource":"{}","Condition":{{"DateLessThan":{{"AWS:EpochTime":{}}}}}}}]}})",
                    GetUrl(pathToResourceGroup), Utils::UtcUnixTimeAsLong(expires));
    // The signature covers the plain text of the policy rather than its Base64 form, so both must
    // come from the same string.
    return fmt::format("Policy={}&Signature={}&Key-Pair-Id={}", GetUrlSafeString(policy),
                       GetUrlSafeString(digests::Signature(privateKey_, policy, digests::Kind::Sha1)), keyId_);
}

std::string CloudFrontSecurityProvider::GetSignedUrl(const std::string& pathToResource,
                                                     const std::optional<std::string>& policy) const {
    return GetUrl(pathToResource) + "?" + policy.value_or("");
}

SecureUpdatesUrlProvider::SecureUpdatesUrlProvider(int minutes, std::string groupPathWithMask)
    : security_(TheEnvironment().Key("content_id"), TheEnvironment().Key("content")),
      minutes_(minutes),
      group_(std::move(groupPathWithMask)) {
    UpdatePolicy();
}

std::string SecureUpdatesUrlProvider::GetUrl(const std::string& pathToResource, bool usePolicy) const {
    if (!usePolicy) return security_.GetUrl(pathToResource);
    // Without a group the policy is made for this call alone, so no shared state is read and the
    // lock isn't needed.
    if (group_.empty()) return security_.GetSignedUrl(pathToResource, minutes_).value_or("");
    const std::lock_guard lock(mutex_);
    return security_.GetSignedUrl(pathToResource, policy_);
}

void SecureUpdatesUrlProvider::UpdatePolicy() {
    if (group_.empty()) return;
    // Signing happens before the lock is taken, so threads that ask for URLs wait only for the
    // move.
    auto policy = security_.GeneratePolicy(group_, minutes_);
    const std::lock_guard lock(mutex_);
    policy_ = std::move(policy);
}

}  // namespace DeduzUrazod
