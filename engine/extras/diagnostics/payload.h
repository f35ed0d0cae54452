// Adapts analytics events to the limits of a service: number of parameters, lowercase keys, length of texts. Lengths
// are counted in UTF-16 units, as such services do.
//     PayloadPreprocessor fit(25, 100);
//     service.Send(fit.Preprocess(event));
#pragma once
#include <cstddef>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/analytics.h"

namespace DeduzUrazod {

// Splits a long text, such as an error report, into several attributes. If it is too long, its middle is cut out.
class PayloadBuilder {
  public:
    // `keyFormat` contains "{0}" for the index of a piece. The number of pieces is added as a metric, unless
    // `partsParameterName` is empty.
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
    // If there are too many parameters, `dropKeys` are dropped first, in this order. `keyMapper` renames keys.
    PayloadPreprocessor(int maxParameters, int maxTextLength, std::map<std::string, std::string> keyMapper = {},
                        std::vector<std::string> dropKeys = {});
    // Returns an adapted copy. Logs whatever had to be left out.
    AnalyticsEvent Preprocess(const AnalyticsEvent& event) const;
    static void Describe();

  private:
    std::vector<std::string> KeysToDrop(const AnalyticsEvent& event) const;
    bool ProcessKey(const std::string& event, std::string& key) const;
    bool ProcessValue(const std::string& event, const std::string& key, std::string& value) const;

    int maxParameters_, maxTextLength_;
    std::map<std::string, std::string> keyMapper_;
    std::vector<std::string> dropKeys_;
};

}  // namespace DeduzUrazod
