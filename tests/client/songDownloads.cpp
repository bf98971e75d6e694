/*
 * Tests the queue that fetches songs with the clips of their dances, one song after the other. The
 * fixture connects the music session to a Line and fills the tables with two songs and three
 * clips; each test then plays the server by hand. For each song the queue asks for the beat map,
 * learns from it which clips are needed, and asks for those and the song itself. Requests are seen
 * through asked(), which reads what has arrived at the line, and answers go in through receive().
 */
#include "client/data/SongDownloads.h"

#include "client/data/DataDownloader.h"
#include "client/data/tables/SongTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/Session.h"
#include "tests/client/Catalogue.h"
#include "tools/Line.h"

namespace {

// The dances 12, 13 and 12 again, a measure each.
const std::string kBeatMap =
    "03000000 03 414E41 0000F042 00000000 00000000 01000000 0200 00"
    "0C00 04 08  0D00 04 08  0C00 05 08";

struct SongQueue : Catalogue {
  Line line;
  DataDownloader& music = DataDownloader::music();
  SongDownloads& queue = *data().songDownloads;
  std::shared_ptr<MusicInfo> one, two;

  SongQueue() {
    Session::Music().connect("127.0.0.1", line.port());
    line.shakeHands();
    engine::run(Session::Music().update());
    while (Session::Music().connected != 2) frames(1);  // its thread has yet to tell it
    // The tables come before the queue is used, since names and sizes are looked up in them. Each
    // of the two songs has 0x3E8 = 1000 bytes.
    install(TableId::Songs, "0002 0001 0001 0001 0002 0001 0001 0000");
    data().songs->onListMusicnfo(
        bytesOf("0002 0001 'One' '' 0000 0000 000003E8 0002 'Two' '' 0000 0000 000003E8"));
    // Three clips of 0x1F4 = 500 bytes. b@13 is left out, so its size is unknown.
    install(TableId::Animations,
            "0003 'g@12' 0001 'b@12' 0001 'g@13' 0001 00 000001F4 00 000001F4 00 000001F4");
    // Marks this clip as already there, so it must not be asked for.
    data().versions->UpdateVersion(11, "g@12");
    one = data().songs->getMusicInfo(1), two = data().songs->getMusicInfo(2);
    // Takes the requests made so far off the line, so that each test sees only its own.
    asked();
    queue.update();
  }

  std::string asked() {
    // Asks for the version data as an end mark: it is sent last, so all that was asked before has
    // been read when it arrives.
    music.getVersionData();
    std::string requests;
    while (true) {
      const Frame frame = line.read();
      if (frame.command == Cmd_Message::GET_VERSION_DATA) return requests;
      if (frame.command == Cmd_Message::GET_DIVICE_TYPE) continue;  // the greeting, whenever that comes
      myReader in{BytesView(frame.payload)};
      const int kind = in.ReadSByte();
      // One request is written as its kind and what it asks for: 17 is a beat map, 11 a clip by
      // name and 2 the song.
      requests += (requests.empty() ? "" : " ") + std::to_string(kind) + "," +
                  (kind == 11 ? in.ReadUTF() : std::to_string(in.ReadShort()));
    }
  }
  void seconds(float count) {
    // 50 updates make a second.
    for (int steps = int(count * 50); steps > 0; --steps) queue.update();
  }
  void receive(const std::string& pattern) {
    Message message(Cmd_Message::GET_MUSIC_DATA, bytesOf(pattern));
    music.onMessage(message);
    frames(4);
  }
  // 0x11 is the 17 of the request, and 0x27 = 39 is the length of the beat map: 27 bytes of head
  // and three dances of 4.
  void receiveBeatMap(const std::string& id) { receive("11" + id + "00000027" + kBeatMap); }
  void receiveSong(const std::string& id) {
    receive("02" + id + "'Song' 'Ann' 0064 003C 00000003 010203 00000000 000003E8");
  }
};

TEST_F(SongQueue, fetchesSongsOneAfterAnotherWithTheirDances) {
  queue.DownloadMusic(one);
  queue.DownloadMusic(two);
  queue.DownloadMusic(one);
  // Only the first song is asked for while the other waits; the repeated one isn't queued again.
  EXPECT_EQ(asked(), "17,1");
  receiveBeatMap("0001");
  EXPECT_EQ(asked(), "11,b@12 11,g@13 11,b@13 2,1") << "but for the one that is there";

  music.onDownloadCount(1000);
  queue.update();
  // 1000 of 1000 + 2 * 500 bytes. The third clip, b@13, adds nothing as its size isn't known.
  EXPECT_FLOAT_EQ(one->percentDownload, 0.5f) << "of 1000 bytes and two clips of 500";
  EXPECT_EQ(two->percentDownload, 0);
  receiveSong("0001");
  // The song counts as there although none of its clips has come, and the next one begins.
  EXPECT_TRUE(one->isDownload());
  EXPECT_EQ(one->percentDownload, 1);
  EXPECT_EQ(asked(), "17,2");
  queue.DownloadMusic(one);
  EXPECT_EQ(queue.listMusicDownload.size(), 1u);
}

TEST_F(SongQueue, goesOnWithoutWhatDoesNotCome) {
  queue.DownloadMusic(one);
  queue.DownloadMusic(two);
  // Ten seconds in all, but never more than two without a byte, so the wait starts over each time.
  for (int i = 0; i < 5; ++i) {  // slow, but it comes
    seconds(2);
    music.onDownloadCount(10);
  }
  EXPECT_EQ(asked(), "17,1");
  // Four seconds with nothing at all are too long: the song is given up and the next takes its
  // turn.
  seconds(4);
  EXPECT_EQ(asked(), "17,2");
  EXPECT_FALSE(one->isStartDownload);
  EXPECT_EQ(one->percentDownload, 0);

  // What comes for a song that was given up is still kept, but must not disturb the one now under
  // way or lead to new requests.
  receiveBeatMap("0001");
  receiveSong("0001");
  EXPECT_TRUE(one->isDownload()) << "late is better than never";
  EXPECT_EQ(queue.listMusicDownload.front(), two);
  EXPECT_EQ(asked(), "");

  // A refusal: 0xFF, then the kind 0x11 and song 2. It takes the song out of the queue.
  receive("FF 11 0002");  // there is none
  EXPECT_TRUE(queue.listMusicDownload.empty());
  queue.DownloadMusic(two);
  EXPECT_EQ(asked(), "17,2") << "it can be asked for again";
}

}  // namespace
