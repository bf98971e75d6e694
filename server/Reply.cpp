/*
 * Collects the fields in one buffer, while each Text waits in texts_ with its offset. Only payload
 * puts them in, so one Reply can serve several languages.
 */
#include "server/Reply.h"

namespace server {

Reply& Reply::b(int value) { return out_.writeByte(value), *this; }
Reply& Reply::z(bool value) { return out_.writeBoolean(value), *this; }
Reply& Reply::s(int value) { return out_.writeShort(value), *this; }
Reply& Reply::i(int32_t value) { return out_.writeInt(value), *this; }
// The upper half goes first: 4294967301 is sent as 1, then 5.
Reply& Reply::l(int64_t value) { return i(int32_t(value >> 32)).i(int32_t(value)); }
Reply& Reply::u(std::string_view text) { return out_.writeUTF(text), *this; }
Reply& Reply::t(const Text& text) { return texts_.emplace_back(out_.getData().size(), text), *this; }
Reply& Reply::s2(engine::Vec2 value) { return out_.writeShort2(value), *this; }
Reply& Reply::s3(engine::Vec3 value) { return out_.writeShort3(value), *this; }
Reply& Reply::bytes(BytesView value) { return out_.write(value), *this; }

Bytes Reply::payload(Language language) const {
  const BytesView all = out_.getData();
  myWriter whole;
  size_t done = 0;
  // The offsets never fall, as fields are only appended. Two texts in a row share one offset, with
  // an empty span between them.
  for (const auto& [at, text] : texts_) {
    whole.write(all.subspan(done, at - done));
    whole.writeUTF(text.in(language));
    done = at;
  }
  whole.write(all.subspan(done));
  return whole.takeData();
}

}  // namespace server
