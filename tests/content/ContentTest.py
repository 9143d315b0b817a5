"""Tests the content tool on small folders that each test writes."""
import io
import itertools
import json
import pathlib
import plistlib
import re
import shutil
import sys
import tempfile
import unittest
import unittest.mock
import xml.etree.ElementTree as ET
import zipfile
from contextlib import redirect_stderr

import numpy
from PIL import Image

sys.dont_write_bytecode = True
sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[2] / "tools"))
from content_lib import boards, build, columns, gachas, needs, schedules, sounds


class Folder(unittest.TestCase):
    def setUp(self):
        temporary = tempfile.TemporaryDirectory()
        self.addCleanup(temporary.cleanup)
        self.content, self.out = pathlib.Path(temporary.name) / "content", pathlib.Path(temporary.name) / "out"
        self.write("palette.txt", "pink #ff0080\nink #102030")
        self.write("shapes/box.svg", '<svg width="8" height="4" colour="pink" kind="none"><rect if="width" width="{width}" height="{height}" fill="{colour}"/></svg>')

    def write(self, name, text):
        path = self.content / name
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(text)

    def make(self):
        """Returns the tool's error messages."""
        with redirect_stderr(io.StringIO()) as complaints:
            status = build.run(self.content, self.out, self.out / "served")
        self.assertEqual(status, 1 if complaints.getvalue() else 0)
        return complaints.getvalue().replace(f"{self.content}/", "")

    def pixels(self, name):
        return numpy.array(Image.open(self.out / name).convert("RGBA"))


class Assets(Folder):
    def test_only_what_changed_is_made_again(self):
        self.write("pictures/a/one.list", "x{n}.png box width={n} for n in 2..3")
        self.write("pictures/two.svg", '<svg width="3" height="3"><draw shape="box" width="3" height="3" colour="ink"/></svg>')
        self.assertEqual(self.make(), "")
        self.assertEqual(self.pixels("a/x3.png").shape, (8, 6, 4))
        old = {name: (self.out / name).stat().st_mtime_ns for name in ("a/x2.png", "a/x3.png", "two.png")}

        self.write("palette.txt", "pink #ff0080\nink #00ff00")
        self.write("pictures/a/one.list", "x2.png box width=2")
        self.assertEqual(self.make(), "")
        self.assertEqual(tuple(self.pixels("two.png")[1, 1]), (0, 255, 0, 255))
        self.assertEqual((self.out / "a/x2.png").stat().st_mtime_ns, old["a/x2.png"])
        self.assertFalse((self.out / "a/x3.png").exists())

        self.write("../Classes/Door.cpp", 'open("gate.png");')
        self.assertIn("there is no gate.png", self.make())

    def test_a_change_that_is_taken_back_after_a_stopped_run_leaves_nothing_behind(self):
        self.write("pictures/a.list", "a.png box colour=ink")
        self.write("layouts/a.xml", '<layout><panel image="{box colour=ink}"/></layout>')
        self.assertEqual(self.make(), "")
        self.write("palette.txt", "pink #ff0080\nink #00ff00")
        with unittest.mock.patch("content_lib.tables.archives", side_effect=KeyboardInterrupt):
            self.assertRaises(KeyboardInterrupt, self.make)
        self.write("palette.txt", "pink #ff0080\nink #102030")
        self.assertEqual(self.make(), "")
        self.assertEqual(tuple(self.pixels("a.png")[1, 1]), (16, 32, 48, 255))
        self.assertEqual(len(list((self.out / "drawn").iterdir())), 1)

    def test_a_change_in_the_tool_makes_the_affected_assets_again(self):
        self.make()  # loads all modules of the tool
        for maker, part in (("voices", "loudness"), ("fonts", "template"), ("layouts", "palette")):
            source = pathlib.Path(build.__file__).with_name(part + ".py").read_text()
            self.assertIn(source, build._code(f"content_lib.{maker}"))

    def test_pictures_in_packs_have_half_the_resolution(self):
        """Older apps download the packs, too, and would show larger pictures at twice their size."""
        self.write("files/packs.txt", "ui = icon_*.png")
        self.write("pictures/a.list", "icon_a.png box\nmy/icon_a.png box\ndownload/ui/b.png box")
        self.assertEqual(self.make(), "")
        widths = [self.pixels(name).shape[1] for name in ("icon_a.png", "download/ui/b.png", "my/icon_a.png")]
        self.assertEqual(widths, [8, 8, 16])
        Image.new("RGB", (16, 8)).save(self.content / "files/icon_a.png")
        self.assertIn("files/icon_a.png: has 16 x 8 pixels, and the drawing 8 x 4", self.make())

    def test_a_translucent_picture_keeps_its_colour(self):
        self.write("pictures/a.svg", '<svg width="1" height="1"><draw shape="box" opacity="0.5"/></svg>')
        self.assertEqual(self.make(), "")
        self.assertEqual(tuple(self.pixels("a.png")[0, 0]), (255, 0, 128, 128))

    def test_a_sheets_list_has_the_position_of_each_picture(self):
        self.write("pictures/map.sheet/all.list", "in/pink.png box\nin/ink.png box colour=ink height=9")
        self.assertEqual(self.make(), "")
        sheet = plistlib.loads((self.out / "map.plist").read_bytes())
        self.assertEqual(sheet["metadata"]["textureFileName"], "map.png")
        for name, color in ("in/pink.png", (255, 0, 128, 255)), ("in/ink.png", (16, 32, 48, 255)):
            x, y, width, height = map(int, re.findall(r"\d+", sheet["frames"][name]["frame"]))
            area = self.pixels("map.png")[y:y + height, x:x + width].reshape(-1, 4)
            self.assertEqual({tuple(pixel) for pixel in area}, {color})

    def test_layouts_get_their_colours_and_pictures(self):
        self.write("layouts/shop/a.xml", '<layout><panel color="ink/150" image="{box width=5}"/>\n'
                                         '<animation name="in"><move node="a" color="0:pink step 9:ink" text="pink"/></animation></layout>')
        self.write("layouts/shop/deep/b.xml", "<layout/>")
        self.assertEqual(self.make(), "")
        layout = ET.parse(self.out / "csb/a.csb").getroot()
        self.assertEqual(layout[0].get("color"), "#102030/150")
        self.assertEqual(self.pixels(layout[0].get("image")).shape, (8, 10, 4))
        self.assertEqual(layout[1][0].attrib, {"node": "a", "color": "0:#ff0080 step 9:#102030", "text": "pink"})
        self.assertTrue((self.out / "csb/deep/b.csb").exists())

    def test_a_template_makes_several_layouts(self):
        self.write("layouts/shop/one.template", '<layout><text color="$hue" text="$word $word"/></layout>')
        self.write("layouts/shop/all.list", "row_{n}.csb one hue=ink word=no{n} for n in 2..3")
        self.assertEqual(self.make(), "")
        self.assertEqual((self.out / "csb/row_3.csb").read_text(), '<layout><text color="#102030" text="no3 no3"/></layout>')
        self.write("layouts/shop/all.list", "row.csb one hue=ink")
        self.assertIn("layouts/shop/all.list:1: expected", self.make())

    def test_an_error_message_names_the_file_and_the_line(self):
        for file, text, complaint in (
                ("pictures/a.list", "ok.png box\n\nbad.png sphere", "pictures/a.list:3: expected the name of a shape, not 'sphere'"),
                ("pictures/a.list", "bad.png box depth=3", "pictures/a.list:1: box.svg:1: has no parameter 'depth'"),
                ("pictures/a.list", "bad.png box width=0 kind=tea", "pictures/a.list:1: 'box width=0 kind=tea' draws nothing"),
                ("pictures/a.svg", '<svg kind="tea">\n<draw shape="box" width="0" kind="{kind}"/></svg>', "pictures/a.svg:2: box.svg has no 'tea'"),
                ("pictures/a.svg", '<svg width="1" height="1">\n<rect fill="teal"/></svg>', "pictures/a.svg:2: no colour 'teal' in the palette"),
                ("pictures/a.svg", "<svg>\n<rect></svg>", "pictures/a.svg:2: mismatched tag"),
                ("fonts/a.txt", "01 sphere", "fonts/a.txt:1: expected the name of a shape, not 'sphere'"),
                ("layouts/t/a.xml", '<layout>\n<text color="teal"/></layout>', "layouts/t/a.xml:2: no colour 'teal' in the palette"),
                ("layouts/t/a.xml", '<layout>\n<text name="a"/><animation name="a"/>\n<node name="a"/></layout>', "layouts/t/a.xml:3: 'a' is there twice"),
                ("boards/a.txt", "map\no o\n\no x", "boards/a.txt:4: column 3: the sign 'x' is not known here"),
                ("boards/a.txt", "ground sand", "boards/a.txt:1: there is no ground 'sand'; there are bare, grass"),
                ("boards/a.txt", "size 513\nmap\no", "boards/a.txt: has 513 tiles each way; the game takes 512"),
                ("boards/a.txt", "sign g goal dest=1", "boards/a.txt:1: 'dest=1' is not written like dest_id=13"),
                ("boards/a.txt", "sign g goal", "boards/a.txt:1: 'goal' also needs dest_id, such as dest_id=1"),
                ("boards/a.txt", "sign g lucky category=0", "boards/a.txt:1: 'category=0' also needs earnings, such as earnings=1"),
                ("pictures/a.list", 'ok.png box\nbad.png box kind="tea', "pictures/a.list:2: has a quote or a brace without its partner"),
                ("pictures/a.list", "x{m}.png box for n in 1..2", "pictures/a.list:1: what {m} stands for"),
                ("pictures/a.svg", '<svg>\n<rect heigth="3"/></svg>', "pictures/a.svg:2: a drawing has no 'heigth' here; do you mean 'height'?"),
                ("pictures/a.svg", '<svg>\n<rect width="{int.__class__}"/></svg>', "pictures/a.svg:2: {int.__class__}: a drawing cannot use '__class__'"),
                ("pictures/a.svg", '<svg width="9" height="2049"><rect width="9" height="9"/></svg>', "a.png: has 9 x 2049 pixels; phones take 2048 each way"),
                ("../Classes/Door.cpp", '\nopen("gate.png"); save(writablePath() + "photo.png");', "Door.cpp:2: there is no gate.png"),
                ("sounds/a.txt", "sound a effect f\nviolin 1: c4", "sounds/a.txt:2: there is no 'violin'"),
                ("sounds/a.txt", "sound a effect f\nvolume 1", "sounds/a.txt:2: has no notes to play"),
                ("sounds/a.txt", "\nsound a effect f\ndrums 1: b", "sounds/a.txt:2: loses"),
                ("../Classes/Sounds.h", 'const char* tap = "f.png";', "Sounds.h:1: tap is no sound in content/sounds"),
                ("palette.txt", "pink red", "palette.txt:1: expected a name and a colour")):
            with self.subTest(complaint):
                self.setUp()
                self.write("boards/signs.txt", "sign o plain")
                self.write(file, text)
                told = self.make()
                self.assertIn(complaint, told)
                self.assertEqual(told.count("\n"), 1, told)

    def test_a_file_in_the_folder_files_replaces_the_drawing_or_sound_of_that_name(self):
        self.write("pictures/a.list", "a.png box")
        self.write("sounds/a.txt", "sound tap effect f")
        self.write("../Classes/Sounds.h", 'const char* tap = "f.png";')
        self.write("files/tmp/bb/f.png", "OggS")
        Image.new("RGB", (8, 4)).save(self.content / "files/a.png")
        Image.new("RGB", (1, 2048)).save(self.content / "files/new.png")
        self.assertEqual(self.make(), "")
        self.assertEqual((self.out / "tmp/bb/f.png").read_text(), "OggS")
        self.assertEqual(tuple(self.pixels("a.png")[0, 0]), (0, 0, 0, 255))
        Image.new("RGB", (16, 8)).save(self.content / "files/a.png")
        self.assertEqual(self.make(), "")
        self.assertIn(b"ptSz\0\0\0\x08\0\0\0\x04", (self.out / "a.png").read_bytes())

        Image.new("RGB", (9, 4)).save(self.content / "files/a.png")
        Image.new("RGB", (1, 2049)).save(self.content / "files/new.png")
        Image.new("RGB", (8, 4)).save(self.content / "files/web.png", "webp")
        for kind in "png", "jpeg":
            Image.effect_noise((90, 90), 90).save(whole := io.BytesIO(), kind)
            (self.content / f"files/torn_{kind}.png").write_bytes(whole.getvalue()[:-999])
        self.assertEqual(self.make(), """files/a.png: has 9 x 4 pixels, and the drawing 8 x 4
files/new.png: has 1 x 2049 pixels; phones take 2048 each way
files/torn_jpeg.png: is no PNG or JPEG picture, or only a part of one
files/torn_png.png: is no PNG or JPEG picture, or only a part of one
files/web.png: is no PNG or JPEG picture, or only a part of one
""")

    def test_a_sheets_picture_can_only_be_replaced_together_with_its_list(self):
        self.write("pictures/map.sheet/all.list", "tree.png box")
        self.write("../Classes/Map.cpp", 'show("tree.png");')
        self.assertEqual(self.make(), "")
        files = self.content / "files"
        files.mkdir(exist_ok=True)
        shutil.copy(self.out / "map.png", files)
        for _ in range(2):
            self.assertIn("map.plist: is drawn, but its picture lies in content/files", self.make())
        self.write("files/map.plist", plistlib.dumps({"frames": {"tree.png": {}}}).decode())
        self.assertEqual(self.make(), "")

    def test_a_picture_whose_name_is_almost_that_of_a_drawing_is_an_error(self):
        self.write("pictures/map.sheet/all.list", "plant/tree.png box")
        self.write("pictures/a.list", "room/poster_7.png box\nroom/poster_11.png box")
        for name, shown in (("room/poster_7.png", ""), ("room/poster_1_1.png", ""), ("room/Poster_07.JPG", "room/poster_7.png"),
                            ("room/poster7.png", "room/poster_7.png"), ("plant/tree.png", "map.png"), ("map.sheet/plant/tree.png", "map.png")):
            with self.subTest(name):
                painting = self.content / "files" / name
                painting.parent.mkdir(parents=True, exist_ok=True)
                Image.new("RGB", (8, 4)).save(painting)
                self.assertEqual(self.make(), f"files/{name}: is never shown: the game shows {shown}\n" if shown else "")
                painting.unlink()

    def test_text_files_are_in_utf_8_with_or_without_a_byte_order_mark(self):
        self.write("pictures/a.list", "\ufeffok.png box")
        self.assertEqual(self.make(), "")
        self.assertTrue((self.out / "ok.png").exists())
        (self.content / "pictures/a.list").write_bytes("ok.png box\nあ.png box".encode("cp932"))
        self.assertIn("pictures/a.list:2: is not written in UTF-8", self.make())


class Tables(Folder):
    def setUp(self):
        super().setUp()
        self.write("files/settings.txt", "master_scramble_byte = 90")
        self.write("../Classes/DataModel/PartEntity.h", "struct PartEntity {\n NO_TABLE\n COLUMN(std::string, name)\n};")
        self.write("../Classes/DataModel/RoomEntity.h", """struct RoomEntity : PartEntity {
            TABLE("room")
            COLUMN(int, id)
            COLUMNS_OF(PartEntity)
            COLUMN(float, size)  // in steps
            COLUMN(int, next_id)
            COLUMN(std::string, image)
            COLUMN(std::string, unlock_dow)\n};""")
        self.write("../Classes/DataModel/VersionInfoEntity.h", """struct VersionInfoEntity {
            TABLE("version_info")
            COLUMN(int, id)
            COLUMN(int, room_version)\n};""")
        self.write("../Classes/DataModel/DAO/tables/Tables.cpp", "MASTER_TABLE(Room, RoomEntity)\nMASTER_TABLE(Version, VersionInfoEntity)")
        self.write("../Classes/Room.cpp", "id, name, size, next_id, image, unlock_dow, item_type, item_id")  # the game reads these columns
        self.write("pictures/a.list", "door.png box")
        self.write("tables/version_info.txt", "id: 1")
        mock = unittest.mock.patch.dict(columns.columns, {"next_id": "room", "image": "{}", "unlock_dow": columns.days}, clear=True)
        mock.start()
        self.addCleanup(mock.stop)

    def rows(self, table):
        """A table in its archive: the names of the columns, their types, and then the rows."""
        with zipfile.ZipFile(self.out / f"served/{table.partition('_')[0]}.json.encrypted.zip") as archive:
            text = bytes(byte ^ 90 for byte in archive.read(archive.namelist()[0]))
        lines = json.loads(text)["gameMaster"][table]
        self.assertEqual([line.pop("num", None) for line in lines[:2]], [len(lines[0])] * 2)
        return [list(line.values()) for line in lines]

    def test_rows_are_packed_as_the_game_reads_them(self):
        self.write("tables/house/room.txt", """# Two ways to write a row
id: 3
name: hall
size: 2.5
image: door.png

next_id: hall
name | size
attic\\nsmall | 1
# a comment
cellar |
""")
        self.assertEqual(self.make(), "")
        self.assertEqual(self.rows("room"), [
            ["id", "name", "size", "next_id", "image", "unlock_dow"],
            ["INTEGER PRIMARY KEY NOT NULL", "TEXT NOT NULL", "REAL NOT NULL", "INTEGER NOT NULL", *["TEXT NOT NULL"] * 2],
            [3, "hall", 2.5, 0, "door.png", ""], [4, "attic\nsmall", 1, 3, "", ""], [5, "cellar", 0, 3, "", ""]])

    def test_a_block_can_be_repeated_for_several_values(self):
        self.write("tables/room.txt", "name: hall\n\nfor size in 2 5\nimage: door.png\nname\nattic\ncellar\n\nfor size in 7..9 by 2\nname: shed")
        self.assertEqual(self.make(), "")
        self.assertEqual([row[:3] for row in self.rows("room")[2:]], [
            [1, "hall", 0], [2, "attic", 2], [3, "cellar", 2], [4, "attic", 5], [5, "cellar", 5], [6, "shed", 7], [7, "shed", 9]])

    def test_the_version_changes_only_with_the_rows(self):
        """A new version makes the game download the archive."""
        versions = []
        for text in "id: 1", "id: 1", "# again\nid: 1", "id: 2":
            self.write("tables/room.txt", text)
            self.assertEqual(self.make(), "")
            versions.append(self.rows("version_info")[2][1])
        self.assertEqual(len(set(versions[:3])), 1)
        self.assertGreater(versions[0], 0)
        self.assertNotEqual(versions[0], versions[3])

    def test_an_error_message_names_the_file_the_line_and_the_column(self):
        for text, complaint in (
                ("id: 1\nnane: hall", "room.txt:2: nane: the game reads no such column here; do you mean 'name'?"),
                ("size: big", "room.txt:1: size: 'big' is no number"),
                ("unlock_dow: 土,にち", "room.txt:1: unlock_dow: '土,にち' are no days such as 土,日"),
                ("name: hall\nnext_id: hal", "room.txt:2: next_id: there is no room 'hal'; do you mean 'hall'?"),
                ("next_id: 7", "room.txt:1: next_id: there is no room '7'"),
                ("name: hall\n\nnext_id: 1", "room.txt:3: next_id: room 1 writes no id, so a new row above would take its place"),
                ("name: hall\n\nname: hall\n\nnext_id: hall", "room.txt:5: next_id: 'hall' may be room 1 or 2"),
                ("name | image\na | door.png\nb | gate.png", "room.txt:3: image: there is no gate.png"),
                ("id: 1\n\nid: 1", "room.txt:3: id: 1 is there twice"),
                ("name: hall\nof fame", "room.txt:2: of fame: the game reads no such column here; columns are parted by '|', and a text goes on"),
                ("name | size\na", "room.txt:2: has 1 columns, and the line above them names 2; columns are parted by '|', and a text goes on")):
            with self.subTest(complaint):
                self.write("tables/room.txt", text)
                self.assertIn("tables/" + complaint, self.make())
        self.write("tables/rooms.txt", "id: 1")
        self.assertIn("tables/rooms.txt: is not the name of a table; do you mean 'room'?", self.make())

    def test_mistakes_that_a_player_would_notice_are_errors(self):
        self.write("../Classes/DataModel/OfferEntity.h", """struct OfferEntity { TABLE("offer") COLUMN(int, id) COLUMN(std::string, name)
            COLUMN(int, level) COLUMN(int, price) COLUMN(bool, is_open) COLUMN(std::string, unlock_s_date) COLUMN(std::string, unlock_e_date)
            COLUMN(std::string, unlock_s_time) COLUMN(std::string, unlock_e_time) COLUMN(std::string, unlock_dow) COLUMN(int, type) COLUMN(int, param)
            COLUMN(int, unread) COLUMN(std::string, list_date) COLUMN(int, day_start) COLUMN(int, day_end) COLUMN(std::string, lobi_id)
            COLUMN(int, sale_term_version) COLUMN(std::string, unlock_hint)
            COLUMN(std::string, choice_correct) COLUMN(std::string, choice_incorrect) COLUMN(std::string, choice_incorrect_2)
            COLUMN(std::string, phrase) };""")
        self.write("../Classes/DataModel/DAO/tables/Tables.cpp", "MASTER_TABLE(Room, OfferEntity)")
        self.write("../Classes/Shop.cpp", 'name, level, price, is_open, unlock_s_date, unlock_e_date, unlock_s_time, unlock_e_time, unlock_dow, type, param, day_start, day_end, lobi_id, sale_term_version, list_date, unlock_hint, choice_correct, choice_incorrect, choice_incorrect_2, phrase, replace(text, "{count}")')
        columns.columns |= {"unlock_s_date": columns.date, "unlock_e_date": columns.date, "offer.price": columns.When("type", {"5": columns.price}),
                            "param": columns.When("type", {"1": "offer", "2": "offer.level", "3": columns.Required("offer")})}
        for text, complaint in (
                ("level | name | price\n1 | tea | 5\n2 | rice | 7", ""),
                (" level:1\nname:tea  \n\nlevel: 2\nname: rice", ""),
                ("level: 1\nprice: -12", "2: price: '-12' is below 0"),
                ("level: 1\nprice: 5000000000", "2: price: '5000000000' is too much: at most 2147483647"),
                ("level: 1\nprice: 2.5", "2: price: '2.5' is no whole number"),
                ("level: 1\nis_open: 2", "2: is_open: '2' is too much: at most 1"),
                ("level: 1\nunread: 2", "2: unread: the game reads no such column here"),
                ("level: 1\nname: {cuont} cups", "2: name: '{cuont} cups' has {cuont}, for which the game fills in nothing; do you mean '{count}'?"),
                ("level: 1\nunlock_s_date: 2023/2/31", "2: unlock_s_date: '2023/2/31' is no date such as 2024/1/31"),
                ("level: 1\nunlock_s_date: 2024/2/1\nunlock_e_date: 2024/1/31", "2: unlock_s_date: 2024/2/1 comes after the end, 2024/1/31"),
                ("level: 1\nunlock_s_date: 2024/2/1\nunlock_s_time: 9:00\nunlock_e_date: 2024/1/31", "2: unlock_s_date: 2024/2/1 9:00 comes after the end, 2024/1/31"),
                ("level: 1\nlist_date: 2025/1/9\nunlock_e_date: 2024/1/18", "2: list_date: 2025/1/9 comes after the end, 2024/1/18"),
                ("level: 1\nunlock_s_date: 2024/1/1\nunlock_e_date: */7/7", ""),
                ("level: 1\nunlock_s_date: 2024/2/1\nunlock_s_time: 9:00\nunlock_e_date: 2024/2/2\nunlock_e_time: 8:00", ""),
                ("level: 1\nunlock_s_time: 9:00\nunlock_e_time: 8:00", "1: unlock_s_date: 9:00 comes after the end, 8:00"),
                ("level: 1\nunlock_s_date: 2024/2/1\nunlock_s_time: 9:00\nunlock_e_time: 12:00", "1: unlock_e_date: is missing beside 2024/2/1 9:00, so every day ends at 12:00"),
                ("level: 1\nunlock_s_time: 9:00\nunlock_e_date: 2024/2/1\nunlock_e_time: 12:00", ""),
                ("level: 1\nday_start: 3", "2: day_start: 3 comes after the end, 0"),
                ("level: 1\ntype: 1\nparam: 7", "3: param: there is no offer '7'"),
                ("level: 1\ntype: 2\nparam: 7", "3: param: there is no offer with the level 7"),
                ("level: 1\ntype: 3\nparam: 0", "3: param: is missing"),
                ("level: 1\ntype: 5\nprice: 0", ""),
                ("level: 1\ntype: 5", "1: price: is missing; write 0 for what is free"),
                ("level: 1\nname: tea\n\nprice: 5\nlevel: 2", "4: name: is missing; does a blank line part this row from the one above?"),
                ("level: 1\nname: tea\nlevel: 2\nname: rice", "3: level: is there twice; is a blank line missing above?"),
                ("level: 1\nname: tea\nlevel | name\n2 | rice", "3: level: is there twice; is a blank line missing above?"),
                ("name\ntea\nlevel: 2\nname: rice", "3: level: begins another row; is a blank line missing above?"),
                ("level | name\n1 | tea\n\n2 | rice", "4: 2, rice: the game reads no such column here; does a blank line part this row from those above?"),
                ("level | name\n1 | tea\n\nlevel | price", "4: no rows follow these names of columns"),
                ("level | lobi_id\n1 | summer\n2 |\n3 |\n4 | summer", "5: lobi_id: 'summer' belongs to line 2, whose old scores would win all rewards here"),
                ("type | sale_term_version\n7 | 1\n8 | 1\n7 | 1", "4: sale_term_version: '1' belongs to line 2, and who has bought there could not buy here"),
                ("level | name\n1 | tea\n3 | rice", "3: level: 2 is missing before 3"),
                ("level | name\n1 | tea\n1 | rice", "3: level: 1 is there twice"),
                ("level | price\n1 | 7\n2 | 5", "3: price: is less than the 7 above it, which has to be reached first"),
                ("param | is_open | unlock_e_date\n0 | 1 | 2027/1/1\n0 | 1 |\n0 | 0 |\n0 | 1 | 2027/1/9", "5: param: the game never comes to this row: what stands above comes first, and line 3 is open on its days"),
                ("id | param | is_open\n4 | 0 | 1\n7 | 0 | 1", "3: param: the game never comes to this row: the lower id comes first, and line 2 is open on its days"),
                ("is_open: 1\nparam | unlock_dow\n0 | 土,日\n0 | 水\n0 | 日,月\n0 | 水,日", "6: param: the game never comes to this row: what stands above comes first, and line 4 or 3 is open on its days"),
                ("type | unlock_e_date | unlock_hint\n1 | 2030/1/1 | sold out\n2 | 2030/1/1 |\n1 | 2030/1/2 |", "4: unlock_e_date: players go on seeing this, with a lock"),
                ("choice_correct | choice_incorrect | choice_incorrect_2\ntea | rice |\ntea | rice | tea", "3: choice_incorrect_2: 'tea' is offered twice"),
                (f"phrase\n{'あ' * 18}\\n{'a' * 72}\\nん\n{'あ' * 18}\\n{'a' * 72}\\nん\\nん", "3: phrase: takes 5 lines of 18 signs, and the window has 4"),
                ("level: 1\nname: おばあちゃんのきゅうす", "2: name: takes 2 lines of 8 signs, and the window has 1"),
                ("type | name\n1 | tea\n1 | tea", "3: id: this row is the same as the one above; if it is meant, write its id")):
            with (self.subTest(complaint), unittest.mock.patch.dict(columns.climbs, {"offer": ("price", "")}),
                  unittest.mock.patch.dict(columns.windows, {"offer.name": (8, 1)}),
                  unittest.mock.patch.dict(columns.keys, {"offer": ("param",)} if "param |" in text else {}),
                  unittest.mock.patch.dict(columns.series, {"offer": ("level", "level", "")} if "level" in text else {})):
                self.write("tables/offer.txt", text)
                told = self.make()
                self.assertIn(complaint and f"tables/offer.txt:{complaint}", told)
                self.assertEqual(told.count("\n"), bool(complaint), told)
        with unittest.mock.patch("content_lib.tables.timeless", {"offer"}):
            self.write("tables/offer.txt", "level: 1\nunlock_s_date: 2027/1/1")
            self.assertIn("2: unlock_s_date: the game reads no such column here", self.make())

    def test_an_events_tickets_can_be_received_when_it_is_over(self):
        """A row of receipt_info without days gets those on which its event is closed."""
        names = ("unlock_dow", "unlock_s_date", "unlock_s_time", "unlock_e_date", "unlock_e_time", "android_ver")
        columns = " ".join(f"COLUMN(std::string, {name})" for name in names)
        self.write("../Classes/DataModel/EventEntity.h", f"""struct Event {{ TABLE("event_base") COLUMN(int, id) {columns} }};
            struct Receipt {{ TABLE("receipt_info") COLUMN(int, id) {columns} }};""")
        self.write("../Classes/DataModel/DAO/tables/Tables.cpp", "MASTER_TABLE(Event, Event)\nMASTER_TABLE(Receipt, Receipt)")
        self.write("../Classes/Event.cpp", ", ".join(("id", *names)))
        self.write("tables/event_base.txt", """
unlock_dow | unlock_s_date | unlock_e_date | unlock_e_time | android_ver
土,日,月   | 2030/1/5      |               |               | 1.5
土,日,月   |               |               |               |
           |               | 2030/1/31     |               |
           |               | 2030/1/31     | 15:00         |
           |               | */1/31        |               |
           |               | 2030/1/31     |               |""")
        self.write("tables/receipt_info.txt", "id | unlock_s_date\n1 |\n2 |\n3 |\n4 |\n5 |\n6 | 2030/2/7")
        self.assertEqual(self.make(), "")
        self.assertEqual([row[1:4] + row[6:] for row in self.rows("receipt_info")[2:]], [
            ["火,水,木,金", "2030/1/5", "", "1.5"], ["火,水,木,金", "", "", ""], ["", "2030/1/31", "23:59:59", ""],
            ["", "2030/1/31", "15:00", ""], ["", "", "", ""], ["", "2030/2/7", "", ""]])

    def test_the_tutorial_sells_only_furniture_that_every_new_player_can_buy(self):
        self.write("../Classes/DataModel/ShopEntity.h", """
            struct Furniture { TABLE("furniture") COLUMN(int, id) COLUMN(int, type) COLUMN(int, ticket) COLUMN(std::string, unlock_s_date) };
            struct Tutorial { TABLE("tutorial") COLUMN(int, id) COLUMN(int, phase) COLUMN(int, param_2) };""")
        self.write("../Classes/DataModel/DAO/tables/Tables.cpp", "MASTER_TABLE(Room, Furniture)\nMASTER_TABLE(Room, Tutorial)")
        self.write("../Classes/Shop.cpp", "id, type, ticket, unlock_s_date, phase, param_2")
        columns.columns["param_2"] = columns.When("phase", {"11": "offer_for_newcomers"})
        self.write("tables/furniture.txt", "id | type | ticket | unlock_s_date\n1 | 1 | 5 |\n2 | 2 | 5 |\n3 | 1 | 0 |\n4 | 1 | 5 | 2030/1/1")
        for sold in range(1, 5):
            self.write("tables/tutorial.txt", f"phase: 11\nparam_2: {sold}")
            self.assertEqual(self.make(), f"tables/tutorial.txt:2: param_2: there is no offer_for_newcomers '{sold}'\n" if sold > 1 else "")

    def test_no_number_may_be_missing_in_a_series(self):
        with unittest.mock.patch.dict(columns.series, {"room": ("size", "size", "", True)}):
            for sizes, complaint in ((1, 1, 2, 2), ""), ((1, 1, 3), "tables/room.txt:4: size: 2.0 is missing before 3.0\n"):
                self.write("tables/room.txt", "\n".join(["size | name", *(f"{size} | {row}" for row, size in enumerate(sizes))]))
                self.assertEqual(self.make(), complaint)

    def test_a_row_without_the_rows_that_belong_to_it_is_an_error(self):
        """Such as a story without lines."""
        self.write("../Classes/DataModel/LineEntity.h", 'struct LineEntity { TABLE("line") COLUMN(int, id) COLUMN(int, next_id) };')
        self.write("../Classes/DataModel/DAO/tables/Tables.cpp", "MASTER_TABLE(Room, RoomEntity)\nMASTER_TABLE(Room, LineEntity)")
        self.write("tables/room.txt", "id | name\n1 | hall\n2 | attic\n3 | cellar")
        self.write("tables/line.txt", "next_id\nhall\n3")
        with unittest.mock.patch("content_lib.tables.parts", {"room": ("line.next_id",)}):
            self.assertEqual(self.make(), "tables/room.txt:3: id: no row of line belongs to this one\n")

    def test_tables_may_name_only_goods_that_the_game_knows(self):
        self.write("../Classes/DataModel/GoodsEntity.h", """
            struct Bonus { TABLE("bonus") COLUMN(int, id) COLUMN(std::string, item_type) };
            struct ShopItem { TABLE("shop_item") COLUMN(int, id) };
            struct Comp { TABLE("total_comp") COLUMN(int, id) COLUMN(int, item_id) };
            struct Furniture { TABLE("furniture") COLUMN(int, id) };""")
        self.write("../Classes/DataModel/DAO/tables/Tables.cpp", "".join(f"MASTER_TABLE(Room, {row})\n" for row in ("Bonus", "ShopItem", "Comp", "Furniture")))
        table = "../Classes/Service/Shop/Goods.cpp"
        goods = """{.code = "GD", .image = "door.png",
                    .number = 800'001, .shopItem = 1, .purchaseName = "gold"},
                   {.code = "F", .number = 100'000, .ids = 100'000},\n%s\n};"""
        sound = {table: goods % "", "tables/bonus.txt": "item_type: GD", "tables/shop_item.txt": "id: 1",
                 "tables/total_comp.txt": "item_id\n800001\n100002", "tables/furniture.txt": "id\n2\n99999"}
        for file, text, complaint in (
                ("tables/bonus.txt", "item_type\nF\nTEA", 'bonus.txt:3: item_type: no goods have .code = "TEA"'),
                ("tables/bonus.txt", "item_type: EI", "bonus.txt:1: item_type: EI is no reward here, only in "),
                ("tables/shop_item.txt", "id: 2", "shop_item.txt:1: id: no goods have .shopItem = 2"),
                ("tables/total_comp.txt", "item_id: 200000", "total_comp.txt:1: item_id: no goods have .number = 200000"),
                ("tables/total_comp.txt", "item_id: 100003", "total_comp.txt:1: item_id: there is no furniture 3"),
                ("tables/furniture.txt", "id\n2\n20261226", "furniture.txt:3: id: 20261226 is too much: the server has numbers up to 99999"),
                (table, goods % '{.code = "TEA", .number = 100005},', "Goods.cpp:4: TEA has the letters, the number"),
                (table, goods % '{.code = "TEA", .shopItem = 2},', "Goods.cpp:4: TEA is in the shop, and so needs"),
                (table, goods % '{.code = "TEA", .name = "tea", .image = "door.png"},', "Goods.cpp:4: TEA has a name, and so needs"),
                (table, goods % '{.code = "TEA", .image = "tea.png"},', "Goods.cpp:4: there is no tea.png")):
            with self.subTest(complaint):
                for each in (sound | {file: text}).items():
                    self.write(*each)
                told = self.make()
                self.assertIn(complaint, told)
                self.assertEqual(told.count(".txt:") + told.count(".cpp:"), 1, told)


class Gachas(unittest.TestCase):
    def test_a_guarantee_that_no_draw_can_fulfil_is_an_error(self):
        plain = {"id": 1, "gacha_id": 5, "item_type": 0, "item_id": 1, "prob": 9, "gacha10_target": 0, "guarantee_prob": 0, "is_event_gacha_item": 0}
        sure = {**plain, "id": 2, "item_id": 2, "gacha10_target": 1, "guarantee_prob": 1}
        bonus = {"id": 3, "gacha_id": 5, "target_rarity": 2, "target_count": 1, "scope_of_items": 0}
        step = {**bonus, "step_count": 1, "gacha_prob_rate": 1}
        odds = [{"gacha_item_id": 1, "step_count": 1}]
        for complaint, changes in (
                ("", {}),
                ("gacha_base 5 gacha10_rarity", {"gacha_item": [plain, {**sure, "guarantee_prob": 0}]}),
                ("gacha_base 5 gacha10_rarity", {"gacha_base": [{"id": 5, "coin_10": 9, "gacha10_rarity": 3}]}),
                ("", {"gacha_10_bonus": [bonus], "step_gacha_base": [step]}),
                ("", {"gacha_10_bonus": [{**bonus, "target_rarity": 0}]}),
                ("gacha_10_bonus 3 target_rarity", {"gacha_10_bonus": [{**bonus, "scope_of_items": 1}]}),
                ("step_gacha_base 3 target_rarity", {"step_gacha_base": [{**step, "target_rarity": 0}]}),
                ("gacha_item 2 prob", {"step_gacha_base": [{**step, "gacha_prob_rate": 2}], "step_gacha_item_prob": odds})):
            with self.subTest(complaint, changes=changes):
                tables = {"furniture": [{"id": 1, "rarity": 1}, {"id": 2, "rarity": 2}], "gacha_item": [plain, sure],
                          "gacha_base": [{"id": 5, "coin_10": 9, "gacha10_rarity": 2}]} | changes
                found = [f"{table} {id} {column}" for table, id, column, _ in gachas.unkept(lambda table: tables.get(table, []))]
                self.assertEqual(found, [complaint] if complaint else [])

    def test_a_draw_costs_more_than_its_items_can_be_sold_for(self):
        """Otherwise a player could draw forever."""
        items = [{"id": id, "gacha_id": 5, "item_type": 0, "item_id": id, "prob": prob} for id, prob in ((1, 3), (2, 1))]
        tables = {"furniture": [{"id": 1, "earnings": 2}, {"id": 2, "earnings": 6}], "gacha_item": items}  # 3 coins a draw
        ordinary, once_a_day = {"id": 5, "type": 1, "coin": 30, "coin_10": 280}, {"type": 0, "coin_10": 0}
        for complaints, changes in (
                ([], {}), (["coin"], {"coin": 0}), (["coin"], {"coin": 3}), (["coin_10"], {"coin_10": 28}), ([], {"coin_10": 0}),
                ([], {**once_a_day, "coin": 0}), ([], {**once_a_day, "coin": 3})):
            with self.subTest(changes):
                tables["gacha_base"] = [ordinary | changes]
                found = [column for _, _, column, _ in gachas.underpriced(lambda table: tables.get(table, []))]
                self.assertEqual(found, complaints)

    def test_an_events_gacha_must_belong_to_an_event(self):
        for complaints, gacha in (([], {"id": 5}), (["type"], {"id": 6}), ([], {"id": 6, "type": 1}), ([], {"id": 6, "unlock_e_date": "2030/1/31"})):
            with self.subTest(gacha):
                tables = {"gacha_base": [{"type": 2, "unlock_e_date": "", **gacha}], "event_base": [{"gacha_id": 5}]}
                self.assertEqual([column for _, _, column, _ in gachas.unnamed(tables.get)], complaints)

    def test_news_of_a_gacha_that_several_events_use_need_an_end(self):
        for complaints, events, news in ((1, (5, 5), {}), (1, (), {}), (1, (5, 5), {"unlock_s_date": "2030/1/1"}), (0, (5, 5), {"unlock_e_date": "2030/1/9"}),
                                         (0, (5, 5), {"unlock_dow": "土"}), (0, (5, 6), {}), (0, (5, 5), {"id_for_image": 6}), (0, (5, 5), {"type": 2})):
            with self.subTest(events=events, news=news):
                tables = {"event_base": [{"gacha_id": id} for id in events], "gacha_base": [{"id": 5, "type": 2}, {"id": 6, "type": 1}],
                          "announce": [{"id": 1, "type": 3, "id_for_image": 5, "unlock_dow": "", "unlock_e_date": "", **news}]}
                self.assertEqual(len([*gachas.undated(tables.get)]), complaints)


class Schedules(unittest.TestCase):
    def test_rows_that_name_an_event_get_its_dates(self):
        def schedule(days="", first="", last="", begin="", end=""):
            return {"unlock_dow": days, "unlock_s_date": first, "unlock_s_time": begin, "unlock_e_date": last, "unlock_e_time": end}
        weekly, festival = schedule("土,日", last="2030/2/3"), schedule("", "2030/2/6", "2030/2/14", "9:00", "15:00")
        after = schedule("", "2030/2/14", begin="15:00")
        tables = {"event_base": [{"id": 1, "gacha_id": 7, **weekly}, {"id": 5, "gacha_id": 8, **festival}, {"id": 6, "gacha_id": 6, **festival}],
                  "gacha_base": [{"id": 6, "type": 1}, {"id": 7, "type": 2}, {"id": 8, "type": 2}], "receipt_info": [{"id": 5, **after}]}
        for table, row, own, expected in (
                ("event_furniture", {"event_id": 1}, {}, weekly),
                ("announce", {"type": 1, "id_for_image": 0}, {}, schedule()),
                ("announce", {"type": 2, "id_for_image": 5}, {}, festival),
                ("announce", {"type": 3, "id_for_image": 5}, {}, schedule()),
                ("announce", {"type": 3, "id_for_image": 6}, {}, schedule()),
                ("announce", {"type": 3, "id_for_image": 8}, {}, festival),
                ("announce", {"type": 2, "id_for_image": 5}, {"first": "2030/2/1"}, schedule("", "2030/2/1", "2030/2/14", end="15:00")),
                ("announce", {"type": 2, "id_for_image": 5}, {"last": "2030/2/5"}, schedule(last="2030/2/5")),
                ("event_banner", {"state": 1, "id_for_image": 1}, {"days": "土"}, schedule("土", last="2030/2/3")),
                ("event_banner", {"state": 0, "id_for_image": 1}, {"days": "金"}, schedule("金", last="2030/2/3")),
                ("event_banner", {"state": 0, "id_for_image": 5}, {}, schedule(last="2030/2/6", end="9:00")),
                ("event_banner", {"state": 2, "id_for_image": 5}, {}, after),
                ("gacha_item", {"event_id": 5}, {}, schedule())):
            with self.subTest(table=table, row=row, own=own):
                row = row | schedule(**own)
                schedules.keep_to_events(table, [row], tables.get)
                self.assertEqual({column: row[column] for column in expected}, expected)


class Needs(unittest.TestCase):
    def test_nodes_and_animations_that_the_code_needs_must_be_in_its_layouts(self):
        files = {
            "layouts/a/base.xml": '<layout><panel name="window"/><animation name="in"/></layout>',
            "layouts/b/alert.xml": '<layout like="base.csb"><use name="row" layout="figure_01.csb"/></layout>',
            "layouts/b/figure_01.xml": '<layout><text name="Text_01"/><animation name="wait"/></layout>',
            "Classes/Alert.cpp": """#include "Alert.h"
                Alert::Alert() : Popup("alert.csb") {}  // "gone.csb"
                void Alert::build() {
                    need<Text>(root(), "window/Text_01"); need(find(this), "Text_02"); button("//btn_ok"); find<Text>(root(), "//new");
                    playAnimation("in"); playAnimation("out"); }""",
            "Classes/Figure.h": 'const char* file = "figure_%02d.csb";',
            "Classes/Figure.cpp": 'play("wait"); play("run"); load("none_%02d.csb");',
            "Classes/Rules.cpp": 'need(node, "window"); need(node, "door");',
        }
        with tempfile.TemporaryDirectory() as folder:
            for name, text in files.items():
                path = pathlib.Path(folder) / name
                path.parent.mkdir(parents=True, exist_ok=True)
                path.write_text(text)
            layouts = needs.Layouts(pathlib.Path(folder) / "layouts")
            found = [line.rpartition("/")[2] for line in needs.missing(pathlib.Path(folder) / "Classes", layouts)]
        self.assertEqual(found, ["Alert.cpp:4: no node 'Text_02' in alert.csb", "Alert.cpp:4: no node 'btn_ok' in alert.csb",
                                 "Alert.cpp:5: no animation 'out' in alert.csb",
                                 "Figure.cpp:1: there is no layout none_%02d.csb",
                                 "Figure.cpp:1: no animation 'run' in figure_01.csb",
                                 "Rules.cpp:1: no node 'door' in any layout"])


class Boards(unittest.TestCase):
    signs = {"o": boards.parse_sign("plain", []), "g": boards.parse_sign("goal", ["dest_id=1"]),
             "=": boards.parse_sign("tunnel", ["area_id=2", "tunnel_id=1"]), "H": boards.parse_sign("house", ["3"])}

    def board(self, text):
        return ET.fromstring(boards.board("b", "b", text, self.signs)["b"])

    def test_roads_join_and_squares_lie_on_them(self):
        tree = self.board("size 60\nat 17 21\nmap\no-o-o-o-o\n|   |   |\ng H o   o-=->\n|   |   |\no-o-o-o-o")
        road = [int(gid) for gid in tree.find("layer[@name='road']/data").text.split(",")]
        self.assertEqual({(i % 60, i // 60): gid for i, gid in enumerate(road) if gid}, {
            (17, 21): 194, (21, 21): 191, (25, 21): 199, (29, 21): 191, (33, 21): 195,
            (17, 25): 192, (25, 25): 192, (33, 25): 197, (37, 25): 191, (41, 25): 205,
            (17, 29): 193, (21, 29): 191, (25, 29): 198, (29, 29): 191, (33, 29): 196})
        squares = {(int(o.get("x")), int(o.get("y"))): o for o in tree.findall("objectgroup[@name='square']/object")}
        self.assertEqual(len(squares), 14)
        self.assertEqual(squares[1230, 1590].get("gid"), "18")
        tunnel = {p.get("name"): p.get("value") for p in squares[2430, 1590].iter("property")}
        self.assertEqual(tunnel, {"area_id": "2", "tunnel_id": "1", "direction": "右下"})
        house = tree.find("objectgroup[@name='building']/object")
        self.assertEqual((house.get("gid"), house.get("x"), house.get("y")), ("92", "1470", "1590"))

    def test_ground_at_the_end_of_the_map_continues_to_the_edge_of_the_board(self):
        signs = self.signs | {"w": boards.parse_sign("water", []), "s": boards.parse_sign("snow", [])}
        tree = ET.fromstring(boards.board("b", "b", "size 40\nground snow\nmap\no-o w\n| |\no-o s", signs)["b"])
        ground = [int(gid) for gid in tree.find("layer[@name='ground']/data").text.split(",")]
        self.assertEqual([ground[y * 40 + x] for x, y in ((0, 0), (22, 15), (23, 15), (39, 0), (39, 16), (39, 39))], [7, 7, 6, 6, 7, 7])

    def test_a_house_can_only_have_a_number_for_which_there_is_a_picture(self):
        self.board("sign h  house 1..18\nmap\no o h\n\no o")
        for number in "0", "19":
            with self.assertRaisesRegex(boards.Problem, "column 5: the numbers of a house go from 1 to 18"):
                self.board(f"sign h  house {number}\nmap\no o h\n\no o")

    def test_a_sign_has_one_meaning_on_a_board(self):
        self.board("sign H  plant\nmap\no o H\n\no o")  # a board may change a sign that all boards have
        for sign, meaning in ("t", "plant"), ("v", "tunnel mouth"), ("-", "road"):
            with self.assertRaisesRegex(boards.Problem, f"b:2: '{sign}' already means {meaning}"):
                self.board(f"sign t  plant\nsign {sign}  video\nmap\no o t\n\no o")

    def test_a_road_that_the_party_could_not_walk_is_an_error(self):
        for text, complaint in (("o-o", "a road ends here"), ("g-o\n\no o", "a goal stands on a straight road"),
                                ("oHo\n\no o", "something stands on the road"), ("o o >\n\no o", "needs one neighbour"),
                                ("o o o\n\no = o\n\no o o", "a tunnel stands on a straight road"),
                                ("o o o\n H\no   o\n\no o o", "column 2: the party walks on this side"),
                                ("o o o\n\noH  o\n\no o o", "column 2: the party walks on this side")):
            with self.subTest(complaint), self.assertRaisesRegex(boards.Problem, complaint):
                self.board("map\n" + text)
        with self.assertRaisesRegex(boards.Problem, "nearer to the edge"):
            self.board("at 3 3\nmap\no o\n\no o")


class Sounds(unittest.TestCase):
    def play(self, text, looping=False):
        score = sounds.Score("s", 240, 0)
        score.read(1, text)
        return sounds.perform(score, looping)[:, 0]

    def pitch(self, samples):
        spectrum = numpy.abs(numpy.fft.rfft(samples))
        return spectrum.argmax() * sounds.rate / len(samples)

    def test_a_sound_is_the_same_whatever_was_made_before(self):
        first, _, again = (sounds.sound("effect", "file", "s", 1, notes) for notes in ("bell 1: c5", "harp 1: c5", "bell 1: c5"))
        self.assertEqual(first, again)

    def test_an_effect_repeats_no_bars(self):
        short, whole = (sounds.sound("effect", "file", "s", 1, f"bell 1: c5 | e5\nharp 1: {bars}") for bars in ("c5", "c5 | ."))
        self.assertEqual(short, whole)

    def test_notes_of_a_chord_follow_the_harmony(self):
        heard = self.play("chords: A | F\nclarinet 1: 1")
        self.assertAlmostEqual(self.pitch(heard[:sounds.rate]), 440, delta=4)
        self.assertAlmostEqual(self.pitch(heard[sounds.rate:sounds.rate * 2]), 349.2, delta=4)

    def test_the_last_notes_of_a_loop_fade_out_over_its_beginning(self):
        loop = self.play("bell 1: . . . c5", looping=True)
        self.assertEqual(len(loop), sounds.rate)
        self.assertGreater(numpy.abs(loop[:2000]).max(), 0.1 * numpy.abs(loop).max())

    def test_no_two_instruments_of_the_music_clash_for_a_beat(self):
        """Notes a half tone apart clash. Checks the game's own music, which can be changed without listening."""
        path, problems = pathlib.Path(__file__).resolve().parents[2] / "content/sounds/music.txt", []
        for name, _, _, line, text in sounds.parse(path, problems):
            score = sounds.Score(path, 120, 0)
            score.read(line, text)
            beat = 60 / score.tempo
            for part, tracks in score.parts.items():
                notes = [(track.instrument, note) for track, notes in sounds.notes_of(score, tracks) for note in notes
                         if track.instrument != "drums"] if tracks else []
                for (instrument, note), (other_instrument, other) in itertools.combinations(notes, 2):
                    begin, end = max(note.start, other.start), min(note.start + note.length, other.start + other.length)
                    if instrument != other_instrument and end - begin > 0.9 * beat:
                        bar = int(begin / beat / score.beats) + 1
                        self.assertNotEqual(abs(note.pitch - other.pitch) % 12, 1, f"{name} {part}, bar {bar}: {instrument}, {other_instrument}")


if __name__ == "__main__":
    unittest.main()
