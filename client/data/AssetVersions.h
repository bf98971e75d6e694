#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

// Which version of each asset the server announced, and which one lies on the device.
class AssetVersions {
 public:
  // What an asset is called in the stored settings and in the asset cache: "3,1001".
  static std::string key(int8_t kind, std::string_view id);

  void SetNewVersion(int8_t kind, std::string_view id, int16_t value);
  void SetNewVersion(int8_t kind, int id, int16_t value) { SetNewVersion(kind, std::to_string(id), value); }
  // The announced version now lies on the device.
  void UpdateVersion(int8_t kind, std::string_view id);
  // What lies there cannot be used.
  void dropVersion(int8_t kind, std::string_view id);

  int16_t GetVersion(int8_t kind, std::string_view id) const;  // the one on the device; 1 if never announced
  // Whether the announced version lies on the device. For a dance floor it is enough to be announced, if
  // `isExists`.
  bool CheckVersion(int8_t kind, std::string_view id, bool isExists);

 private:
  struct VerInfo {
    int16_t curVer = -1;  // -1: none, or not looked up yet
    int16_t newVer = 0;
  };
  void fetchTown(VerInfo& town);
  std::unordered_map<std::string, VerInfo> dataVersions_;
};
