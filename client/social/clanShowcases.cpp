/*
 * Fills the clan screen with made-up clans, so that it can be shown without a server. One list of
 * samples serves both the ranking and the details, and a flag picks between them.
 */
#include "client/social/ClanScr.h"
#include "client/ui/Showcase.h"
#include "client/ui/longest.h"

using namespace engine;

namespace {

std::vector<Clan> sampleClans() {
  std::vector<Clan> clans;
  const bool isWidest = single<SampleNames>().areWidest;
  for (const char* name : {longestName("Cloud Nine"), "Neon Foxes", "Sóng Biển", "The Slow Club",
                           "Midnight Owls", "Hoa Anh Đào", "Garden People", "Six Left Feet"}) {
    const auto place = int(clans.size());
    Clan& clan = clans.emplace_back();
    // Levels fall by 11 a place, from 99 for the first clan to 22 for the eighth.
    clan.idClan = clan.idLogo = int16_t(place + 1), clan.level = 99 - 11 * place;
    clan.nameClan = name, clan.nameOwner = sampleName(size_t(place + 2));
    clan.notiClan = longestText(
        200,
        "We meet at the beach on Sunday at eight. Bring a board, a song and somebody who can't dance yet! "
        "Whoever is new gets a hat. Afterwards we race home, and the last one waters all gardens.");
    // The first clan has amounts of its own, larger still when the widest texts are wanted. This
    // also keeps place 0 out of the divisions.
    clan.coinClan = place > 0 ? 86'500'000 / place : isWidest ? 2'000'000'000 : 640'500'000;
    clan.gemClan = place > 0 ? 18'400 / place : isWidest ? 2'000'000 : 92'300, clan.cupClan = clan.gemClan;
    clan.curMember = 30 - 2 * place, clan.maxMember = 30;
  }
  // Only the first clan gets members, thirty as its curMember says. Counting from 1 keeps the
  // divisions by i from failing; every third member has isOnline 0.
  for (int i = 1; i <= 30; ++i) {
    MemberClan& member = clans.front().listMember.emplace_back();
    member.id = i, member.name = sampleName(size_t(i + 1));
    member.pos = i == 1 ? MemberClan::OWNER : i == 2 ? MemberClan::DEPUTY : int8_t(0);
    member.lvlDance = 99 / i, member.lvlFarm = 90 / (1 + i % 7), member.isOnline = i % 3;
    member.utfNotice = "2 h", member.addCoin = 1'000'000 / i, member.addGem = 400 / i, member.addCup = 90 / i;
  }
  return clans;
}

const Showcase showcases[]{{"ClanScr", [] { ClanScr::gI().openScreen(); }},
                           {"ClanScr.ranking", [] { ClanScr::gI().showSample(sampleClans(), false); }},
                           {"ClanScr.details", [] { ClanScr::gI().showSample(sampleClans(), true); }}};

}  // namespace
