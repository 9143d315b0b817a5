"""content/tables/TOPIC/NAME.txt holds the rows of the game's table NAME. They are packed into the archives of master data
that the game downloads.
"""
import difflib
import io
import json
import re
import zipfile
import zlib

from . import goods
from .problem import Problem
from .schema import Schema

# What a column points at, in all tables or in one: the rows of a table, or a file. A text may name several, parted by ",".
# For items the column item_type tells the table.
voice = "tmp/cc/{}.png"
references = {
    # The board
    "area_id": "area", "area.lottery_target": "area", "destination_id": "destination",
    "area.tmx_path": "{}", "area.tmx_path_v2": "{}", "area.signboard_path": "{}_01.png",
    # The party and its rooms
    "chara_id": "chara", "sub_chara_id": "sub_chara", "default_clothes_id": "clothes", "visit_chara.clothes_id": "clothes",
    "visit_chara_comment.clothes_id": "clothes", "furniture_id": "furniture", "set_visit_chara_id": "visit_chara",
    "clothes.plist_name": "{}.plist",
    # The shop
    "gacha_id": "gacha_base", "shop_item_id": "shop_item", "gacha_item.item_id": {"0": "furniture", "1": "bg", "2": "poster"},
    "param": {"F": "furniture", "B": "bg", "P": "poster", "C": "clothes"},
    # Stories
    "left_chara_id": "speaker", "right_chara_id": "speaker", "album_chara.chara_id": "speaker",
    "album_chara_detail_2nd.chara_id": "speaker", "mob_chara_id": "mob_chara", "goal_story_detail.story_id": "goal_story",
    "goal_special_story_detail.story_id": "goal_special_story", "chara_story_detail.story_id": "chara_story",
    "tutorial.chara_id": "npc", "album_voice.chara_id": "speaker",
    "omikuji_story_detail.story_id": "destination", "quize_id": "quize_story", "bg_id": "bg_story_{:03}.jpg",
    "bg_conv_win": "story_{:02}.png",
    # Events
    "collabo_id": "collabo_base", "collabo_clothes_id": "clothes", "popup_image_path": "{}",
    # Dungeons
    "dungeon_boss_chara_id": "dungeon_boss_chara", "dungeon_map.map_id": "dungeon_map_tmx", "init_chara_id": "chara",
    "rescue_chara_id": "chara", "rescue_chara_clothes_id": "clothes", "dungeon_clothes_effect.clothes_id": "clothes",
    # Pictures, layouts and voices
    "image": "{}", "image_path": "{}", "image_L": "{}", "event_banner.image_path": "banner_m/{}.png",
    "gacha_base.image_path": "banner_l/{}.png",
    "banner_image": "banner_l/{}", "banner_image_small": "banner_m/{}", "event_item_image": "{}", "event_topic_image": "{}",
    "exchange_ticket_image": "{}", "exchange_ticket_line_image": "{}", "event_rule_image": "{}", "boss_bg_image": "{}",
    "csb_name": "csb/{}",
    "voice": voice, "voice_path": voice, "voice_chara_select": voice, "voice_dice_cuttin": voice, "voice_dice_recover_event": voice,
    "voice_dice_recovery": voice, "voice_haert_max": voice, "voice_kick_out": voice, "voice_video_square_failed": voice,
    "dice_battle_dice1": voice, "dice_battle_dice2": voice, "dungeon_party_voice.win": voice, "dungeon_party_voice.lose": voice,
    "dungeon_party_voice.retry": voice, "give_up": voice,
    "voice_path_cutin": voice, "voice_path_atk": voice, "voice_path_dmg": voice, "voice_path_crdmg": voice, "voice_path_miss": voice,
    "voice_to_visit_slot": voice, "voice_video_square_reward": voice,
}

# How a text has to be written.
date = r"(\d{4}|\*)/(\d{1,2}|\*)/(\d{1,2}|\*)", "is no date such as 2024/1/31"
forms = {"unlock_s_date": date, "unlock_e_date": date,
         "unlock_dow": ("[日月火水木金土](,[日月火水木金土])*", "are no days such as 土,日")}


class Row(dict):
    """One row of a table file: its values as texts by column, and their line numbers."""

    def __init__(self, line):
        self.line, self.lines = line, {}

    def put(self, column, text, line):
        self[column], self.lines[column] = text.replace("\\n", "\n"), line

    def copy_with(self, column, text, line):
        copy = Row(self.line)
        copy.update(self)
        copy.lines.update(self.lines)
        copy.put(column, text, line)
        return copy


def read(file, text, problems):
    """Blank lines part the blocks. A block may begin with lines such as "level: 3", which hold for all of it; then come
    the names of further columns, parted by "|", and below them one row a line. Without these the block is one row.
    With a line such as "for level in 3 5 8", the whole block is there once for each of the values."""
    common, columns, block, loop = Row(0), None, [], None
    for number, line in enumerate([*text.splitlines(), ""], 1):
        setting = re.match(r"(\w+):(?:\s+(.*))?$", line) if columns is None else None
        repeat = re.match(r"for (\w+) in (.+)$", line) if columns is None else None
        cells = [cell.strip() for cell in line.split("|")]
        if line.startswith("#"):
            continue
        if not line.strip():
            yield from _repeated([common] if common and columns is None else block, loop)
            common, columns, block, loop = Row(number), None, [], None
        elif repeat:
            loop = repeat[1], repeat[2].split(), number
        elif setting:
            common.put(setting[1], (setting[2] or "").strip(), number)
        elif columns is None:
            columns = cells
        elif len(cells) != len(columns):
            problems.append(Problem(file, number, f"has {len(cells)} columns, and the line above them names {len(columns)}"))
        else:
            row = Row(number)
            for column, cell in [*common.items(), *zip(columns, cells)]:
                row.put(column, cell, common.lines.get(column, number))
            block.append(row)


def _repeated(block, loop):
    if not loop:
        return block
    column, values, line = loop
    return [row.copy_with(column, value, line) for value in values for row in block]


class Tables:
    """All rows of the game, checked, with ids where the files name other rows."""

    def __init__(self, content, schema, made, problems):
        self.schema, self.made, self.problems = schema, made, problems
        self.goods = goods.Goods(content.parent / "Classes", made, problems)
        self.files, self.rows = {}, {table: {} for table in schema.tables}
        for path in sorted((content / "tables").rglob("*.txt")):
            if path.stem in self.rows:
                self.files[path.stem] = path
                self._number(path.stem, read(path, path.read_text(), problems))
            else:
                problems.append(Problem(path, 0, "is not the name of a table" + _similar(path.stem, self.rows)))
        # In stories the travellers are followed by all others who speak.
        self.rows["speaker"] = self.rows.get("chara", {}) | {id + 6: row for id, row in self.rows.get("npc", {}).items()}
        self.named = {table: {} for table in self.rows}
        for table, rows in self.rows.items():
            for id, row in rows.items():
                self.named[table].setdefault(row.get("name", row.get("title")), []).append(id)

    def _number(self, table, rows):
        """A row without an id follows the one above it."""
        last = 0
        for row in rows:
            try:
                last = int(row.get("id", last + 1))
            except ValueError:
                self._complain(table, row, "id", "is no number")
            if last in self.rows[table]:
                self._complain(table, row, "id", f"{last} is there twice")
            self.rows[table][last] = row

    def values(self, table):
        """One list for each row, in the order of the table's columns."""
        columns = self.schema.tables[table]
        for id, row in sorted(self.rows[table].items()):
            for column in row.keys() - columns.keys():
                self._complain(table, row, column, "is no column here" + _similar(column, columns))
            row["id"] = str(id)
            values = [self._value(table, row, column, sql) for column, sql in columns.items()]
            for column, value in zip(columns, values):
                if lack := self.goods.lack(table, column, value):
                    self._complain(table, row, column, f"no goods have {lack} in Classes/{goods.source}")
            yield values

    def _value(self, table, row, column, sql):
        text = self._pointed_at(table, row, column) if column in row else ""
        if sql.startswith("TEXT"):
            form, lack = forms.get(column, (".*", ""))
            if text not in ("", "0") and not re.fullmatch(form, text, re.S):
                self._complain(table, row, column, f"'{text}' {lack}")
            return text
        try:
            return (float if sql.startswith("REAL") else int)(text or 0)
        except ValueError:
            self._complain(table, row, column, f"'{text}' is no number")
            return 0

    def _pointed_at(self, table, row, column):
        target = references.get(f"{table}.{column}", references.get(column))
        if isinstance(target, dict):
            target = target.get(row.get("item_type"))
        if not target:
            return row[column]
        return ",".join(self._one(table, row, column, target, part) for part in row[column].split(","))

    def _one(self, table, row, column, target, part):
        if part in ("", "0", "-1"):
            return part
        if "{" in target:
            file = target.format(int(part) if part.isdigit() else part)
            if file not in self.made:
                self._complain(table, row, column, f"there is no {file}")
            return part
        if part.isdigit() and int(part) in self.rows[target]:
            return part
        found = self.named[target].get(part, [])
        if len(found) != 1:
            self._complain(table, row, column, f"'{part}' may be {target} {' or '.join(map(str, found))}" if found else
                           f"there is no {target} '{part}'" + _similar(part, filter(None, self.named[target])))
        return str(found[0]) if found else "0"

    def _complain(self, table, row, column, message):
        self.problems.append(Problem(self.files[table], row.lines.get(column, row.line), f"{column}: {message}"))


def _similar(word, words):
    found = difflib.get_close_matches(word, words, 1)
    return f"; do you mean '{found[0]}'?" if found else ""


def archives(content, made, problems):
    """The archives by file name, if the tables have no problems. `made` names all files that the game ships."""
    if not (content / "tables").exists():
        return {}
    schema = Schema(content.parent / "Classes")
    tables = Tables(content, schema, made, problems)
    texts = {archive: _json({table: _table(tables, table) for table in names})
             for archive, names in schema.archives.items() if archive != "version"}
    # The game fetches an archive again when its version here has changed.
    versions = {f"{archive}_version": str(zlib.crc32(text) >> 1 or 1) for archive, text in texts.items()}
    for row in tables.rows.get("version_info", {}).values():
        row.update(versions)
    texts["version"] = _json({"version_info": _table(tables, "version_info")})
    key = int(re.search(r"(?m)^master_scramble_byte = (\d+)", (content / "files/settings.txt").read_text())[1])
    return {} if problems else {f"{name}.json.encrypted.zip": _pack(name, text, key) for name, text in texts.items()}


def _table(tables, name):
    """A table in the form that the game reads: its column names, their types, and its rows."""
    columns = tables.schema.tables[name]
    cells = lambda values: {f"key_{i}": value for i, value in enumerate(values)}
    return [{"num": len(columns), **cells(columns)}, {"num": len(columns), **cells(columns.values())},
            *map(cells, tables.values(name))]


def _json(tables):
    return json.dumps({"gameMaster": tables}, ensure_ascii=False).encode()


def _pack(name, text, key):
    packed = io.BytesIO()
    with zipfile.ZipFile(packed, "w", zipfile.ZIP_DEFLATED) as archive:
        archive.writestr(zipfile.ZipInfo(f"{name}.json"), text.translate(bytes(byte ^ key for byte in range(256))),
                         zipfile.ZIP_DEFLATED)
    return packed.getvalue()
