/*
 * Reads clans from server messages and keeps the ranking of those told so far. Both readers must
 * take the fields in the order sent. ClanRanking merges pages by idClan and puts new clans at the
 * end, so sort() has to follow add() before the list is in order; findFirst() then rearranges that
 * same list.
 */
#include "client/social/Clan.h"

#include <algorithm>
#include <array>

#include "client/base/myReader.h"
#include "engine/text/letters.h"

// Leaves idClan at -1, so the caller has to fill it in.
Clan Clan::readDetails(myReader& in) {
  Clan clan;
  clan.idLogo = in.ReadShort();
  clan.nameClan = in.ReadUTF();
  clan.nameOwner = in.ReadUTF();
  clan.coinClan = in.ReadLong();
  clan.gemClan = in.ReadLong();
  clan.cupClan = in.ReadInt();
  clan.level = in.ReadShort();
  clan.notiClan = in.ReadUTF();
  clan.maxMember = in.ReadShort();
  clan.curMember = in.ReadShort();
  for (int left = clan.curMember; left > 0; --left) {
    MemberClan& member = clan.listMember.emplace_back();
    member.id = in.ReadInt();
    member.name = in.ReadUTF();
    member.pos = in.ReadSByte();
    member.lvlDance = in.ReadInt();
    member.lvlFarm = in.ReadInt();
    member.addCoin = in.ReadLong();
    member.addGem = in.ReadLong();
    member.addCup = in.ReadInt();
    member.isOnline = in.ReadBool();
    member.utfNotice = in.ReadUTF();
    // Present for a pos above 0 alone, and read to be dropped, so that the next member starts at
    // its own bytes.
    if (member.pos > 0) in.ReadUTF();  // its title
  }
  return clan;
}

// The owner comes before the name and the current count before the maximum, the reverse of
// readDetails().
Clan Clan::readRank(myReader& in) {
  Clan clan;
  clan.idClan = in.ReadShort();
  clan.idLogo = in.ReadShort();
  clan.nameOwner = in.ReadUTF();
  clan.nameClan = in.ReadUTF();
  clan.curMember = in.ReadShort();
  clan.maxMember = in.ReadShort();
  clan.level = in.ReadShort();
  clan.coinClan = in.ReadLong();
  clan.gemClan = in.ReadLong();
  clan.cupClan = in.ReadInt();
  return clan;
}

void ClanRanking::add(std::vector<Clan> page) {
  // Made once, so ids must not repeat within a page: two new ones alike would both be appended.
  // Places stay right because the list grows at its end.
  std::vector<std::pair<int16_t, size_t>> known;  // ids, with their places
  for (size_t i = 0; i < listClan.size(); ++i) known.emplace_back(listClan[i].idClan, i);
  std::ranges::sort(known);
  for (Clan& fresh : page) {
    const auto found = std::ranges::lower_bound(known, std::pair(fresh.idClan, size_t(0)));
    if (found == known.end() || found->first != fresh.idClan) {
      listClan.push_back(std::move(fresh));
      continue;
    }
    Clan& old = listClan[found->second];
    fresh.nameClan = old.nameClan;
    fresh.idLogo = old.idLogo;
    old = std::move(fresh);
  }
}

// Arrays compare from the left: with COIN, equal coins leave it to the level, then to the members.
// Smaller numbers are widened so that each branch returns the same type. Equal clans keep their
// order.
void ClanRanking::sort(int filter) {
  const auto keys = [filter](const Clan& clan) {
    const int64_t level = clan.level, members = clan.curMember, cups = clan.cupClan;
    switch (filter) {
      case COIN:
        return std::array{clan.coinClan, level, members, cups, clan.gemClan};
      case GEM:
        return std::array{clan.gemClan, level, members, cups, clan.coinClan};
      case CUP:
        return std::array{cups, level, members, clan.gemClan, clan.coinClan};
      default:
        return std::array{level, members, cups, clan.gemClan, clan.coinClan};
    }
  };
  std::ranges::stable_sort(listClan, std::greater(), keys);
}

bool ClanRanking::findFirst(std::string_view keyword) {
  const std::string wanted = engine::toLower(keyword);
  const auto has = [&](const Clan& clan) {
    return engine::toLower(clan.nameClan).find(wanted) != std::string::npos;
  };
  // If the second group starts at the front, nothing matched. An empty list gives false too.
  return std::ranges::stable_partition(listClan, has).begin() != listClan.begin();
}
