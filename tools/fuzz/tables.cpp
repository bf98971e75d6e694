// The tables of the catalogue, as they are cached and sent: the number of one, then its bytes.
#include "client/data/tables/tables.h"

#include "content/Built.h"
#include "engine/core/Singles.h"
#include "engine/core/log.h"
#include "tools/fuzz/Seeds.h"

void addSeeds(const Seeds& seeds) {
  const content::Built built;
  for (size_t i = 0; i < tableInfos().size(); ++i) {
    Bytes seed = built.table(TableId(i));
    seed.insert(seed.begin(), uint8_t(i));
    seeds.add(seed);
  }
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  const TableInfo& table = tableInfos()[data[0] % tableInfos().size()];
  for (const TableInfo::Read read : {table.read, table.readReply})
    if (read) engine::guarded("a table", [&] { read({data + 1, size - 1})(); });
  engine::endSingles();
  return 0;
}
