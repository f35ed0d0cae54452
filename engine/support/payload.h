// Events that fit the limits of a service: so many parameters, keys of small letters, texts up to a length. Lengths are
// counted in UTF-16 units, as such services do.
//     PayloadPreprocessor fit(25, 100);
//     service.Send(fit.Preprocess(event));
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/analytics.h"

namespace DeduzUrazod {

// One long text, as an error report is, in several attributes. What doesn't fit is cut out of its middle.
class PayloadBuilder {
  public:
    // `keyFormat` has "{0}" for a piece's number. The number of pieces is a metric, unless it has no name.
    PayloadBuilder(int parametersCount, int parameterLength, std::string keyFormat, std::string partsParameterName);
    void Build(const std::string& text, std::map<std::string, std::string>& attributes,
               std::map<std::string, double>& metrics) const;
    static std::vector<std::string> GenChunks(std::string_view text, size_t chunkLength);

  private:
    int parametersCount_, parameterLength_;
    std::string keyFormat_, partsParameterName_;
};

class PayloadPreprocessor {
  public:
    // `dropKeys` go first when there are too many, in this order. `keyMapper` gives keys other names.
    PayloadPreprocessor(int maxParameters, int maxTextLength, std::map<std::string, std::string> keyMapper = {},
                        std::vector<std::string> dropKeys = {});
    // A copy; what can't be in it is told in the log.
    AnalyticsEvent Preprocess(const AnalyticsEvent& event) const;

  private:
    std::vector<std::string> ToDrop(const AnalyticsEvent& event) const;
    bool ProcessKey(const std::string& event, std::string& key) const;
    bool ProcessValue(const std::string& event, const std::string& key, std::string& value) const;

    int maxParameters_, maxTextLength_;
    std::map<std::string, std::string> keyMapper_;
    std::vector<std::string> dropKeys_;
};

}  // namespace DeduzUrazod
