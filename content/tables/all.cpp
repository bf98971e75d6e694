/*
 * Registers four tables without any rows, each written from a File just as its constructor leaves
 * it.
 */
#include "client/data/AnimTable.h"
#include "client/data/HouseItemTable.h"
#include "client/data/IconTables.h"
#include "client/data/PetTable.h"
#include "client/data/ProductTable.h"
#include "client/data/TreeTable.h"
#include "content/Workshop.h"

namespace content {
namespace {

template <class File>
void add(Workshop& shop, TableId id) {
  // The list of assets is ignored, as a table without rows names no files. The type has to be
  // given in the call, since no argument tells it.
  shop.addTable(id, [](auto&) { return writeTable(File()); });
}

// Those that nothing has been written for yet.
const Adds empty([](Workshop& shop) {
  add<TreeTable::File>(shop, TableId::Trees);
  add<ProductTable::File>(shop, TableId::Products);
  add<HouseItemTable::File>(shop, TableId::HouseItems);
  add<PetTable::File>(shop, TableId::Pets);
});

}  // namespace
}  // namespace content
