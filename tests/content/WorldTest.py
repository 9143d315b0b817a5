"""Checks the game's content as a whole: whether all towns can be reached, events have their boards, furniture has its seats, and
prices agree with each other. The content tool cannot see this in a single file.

Run it in the folder tests/ of a build. It reads the build's assets and archives of master data.
"""
import collections
import datetime
import json
import pathlib
import plistlib
import re
import unittest
import xml.etree.ElementTree as ET
import zipfile

assets, served = pathlib.Path("../assets"), pathlib.Path("../content/master")
# How many tiles away the next square is, in four directions.
directions = {"0": (-4, 0), "1": (0, -4), "2": (0, 4), "3": (4, 0)}
# In which directions a piece of road leads on, by the number of its picture.
road_directions = dict(zip(range(191, 202), ("03", "12", "13", "23", "02", "01", "123", "013", "023", "012", "0123")))
tunnel_mouths = range(204, 208)
opposite = {"右上": "左下", "左下": "右上", "右下": "左上", "左上": "右下"}


def rows(archive, table):
    """By their ids."""
    key = int(re.search(r"(?m)^master_scramble_byte = (\d+)", (assets / "settings.txt").read_text())[1])
    with zipfile.ZipFile(served / f"{archive}.json.encrypted.zip") as packed:
        lines = json.loads(bytes(byte ^ key for byte in packed.read(packed.namelist()[0])))["gameMaster"][table]
    names = [lines[0][f"key_{i}"] for i in range(lines[0]["num"])]
    found = [dict(zip(names, line.values())) for line in lines[2:]]
    return {row["id"]: row for row in found}


class Board:
    """Of a land or an event: its squares, roads and buildings by tile."""

    def __init__(self, file):
        tree = ET.parse(assets / file).getroot()
        size = int(tree.get("width"))
        road = [int(gid) for gid in tree.find("layer[@name='road']/data").text.split(",")]
        self.road = {(i % size, i // size): gid for i, gid in enumerate(road) if gid}
        self.squares = {}
        for square in tree.findall("objectgroup[@name='square']/object"):
            tile = int(square.get("x")) // 60 - 3, int(square.get("y")) // 60 - 1
            self.squares[tile] = int(square.get("gid")), {p.get("name"): p.get("value") for p in square.iter("property")}
        self.buildings = {int(building.get("gid")) for building in tree.findall("objectgroup[@name='building']/object")}

    def of_kind(self, gid):
        """The tile and the properties of each square of this kind."""
        return [(tile, properties) for tile, (kind, properties) in self.squares.items() if kind == gid]


class Journeys(unittest.TestCase):
    @classmethod
    def setUpClass(cls):
        cls.boards = {id: Board(area["tmx_path_v2"]) for id, area in rows("sugoroku", "area").items()}

    def test_every_town_has_one_goal_on_the_board_of_its_area(self):
        towns = {id: town["area_id"] for id, town in rows("sugoroku", "destination").items()}
        self.assertEqual(list(towns), list(range(1, len(towns) + 1)))
        goals = [(int(more["dest_id"]), area) for area, board in self.boards.items() for _, more in board.of_kind(18)]
        self.assertEqual(sorted(goals), sorted(towns.items()))

    def test_every_land_has_signboards_an_island_on_the_map_and_its_towns_on_the_wheel(self):
        lands, towns = rows("sugoroku", "area"), rows("sugoroku", "destination")
        offered = {int(land) for from_here in lands.values() for land in from_here["lottery_target"].split(",") if land}
        self.assertEqual({town["name"] for town in towns.values() if town["area_id"] not in offered}, set(), "the wheel leads there from no land")
        for id, land in lands.items():
            signboards = {f"{land['signboard_path']}_{way:02}.png" for way in range(1, 5)}
            self.assertEqual({file for file in signboards if not (assets / file).exists()}, set())
            self.assertEqual(ET.parse(assets / f"csb/map_{id:02}.csb").find("text[@name='name']").get("text"), land["name"], f"map_{id:02}.csb")

    def test_every_tunnel_has_another_end(self):
        ends = {(area, int(more["area_id"]), more["tunnel_id"]): more["direction"]
                for area, board in self.boards.items() for _, more in board.of_kind(20)}
        for (here, there, number), direction in ends.items():
            self.assertEqual(ends.get((there, here, number)), opposite[direction], f"from {here} to {there}")

    def neighbours(self, area, x, y):
        """The area and the tile of each square that the party can reach from this one, also through a tunnel."""
        board = self.boards[area]
        for direction in road_directions[board.road[x, y]]:
            next_tile = x + directions[direction][0], y + directions[direction][1]
            if board.road[next_tile] in tunnel_mouths:
                tunnel = board.squares[x, y][1]
                next_area = int(tunnel["area_id"])
                yield from ((next_area, end) for end, other in self.boards[next_area].of_kind(20)
                            if (int(other["area_id"]), other["tunnel_id"]) == (area, tunnel["tunnel_id"]))
            else:
                yield area, next_tile

    def test_all_squares_can_be_reached_from_where_a_player_starts(self):
        start = 3, (67, 68)
        reached, to_visit = set(), [start]
        while to_visit:
            area, tile = to_visit.pop()
            self.assertIn(tile, self.boards[area].squares)
            if (area, tile) not in reached:
                reached.add((area, tile))
                to_visit += self.neighbours(area, *tile)
        self.assertEqual(len(reached), sum(len(board.squares) for board in self.boards.values()))

    def test_every_land_has_a_mystery_square_for_each_character(self):
        for area, board in self.boards.items():
            self.assertEqual({kind - 11 for kind, _ in board.squares.values() if 12 <= kind <= 17}, {*range(1, 7)}, f"land {area}")

    def test_every_town_has_a_story_for_each_fortune_slip(self):
        stories = {(row["story_id"], row["type"]) for row in rows("story", "omikuji_story_detail").values()}
        self.assertEqual(stories, {(town, luck) for town in rows("sugoroku", "destination") for luck in range(4)})

    def test_every_effect_of_a_mystery_square_has_a_text(self):
        possible, with_text = ({(row["square_type"], row["effect_type"]) for row in rows("sugoroku", table).values()}
                       for table in ("mystery_square_prob", "mystery_square"))
        self.assertLessEqual(possible, with_text)


class Events(unittest.TestCase):
    Mini, Dungeon, Start = 1, 2, 23
    Bosses = {24, 25}

    def current_and_future(self):
        for event in rows("event", "event_base").values():
            end = [int(part) for part in event["unlock_e_date"].split("/") if part.isdigit()]
            if len(end) < 3 or datetime.date(*end) >= datetime.date.today():
                yield event

    def files(self, event):
        """The files that the game opens for this event, by its number."""
        name = f"e{event['id']:03}"
        yield from (f"{name}_v2_01.plist", f"csb/{name}_Dice_item.csb")
        if event["event_type"] != self.Dungeon:
            yield from (f"{name}/tmx/{name}_v2.tmx", f"csb/{name}_Dice_start.csb")
            return
        pages = {dungeon["event_id"]: dungeon["rule_image_count"] for dungeon in rows("dungeon", "dungeon_base").values()}
        yield from (f"{name}_popup_{page:02}.png" for page in range(1, pages[event["id"]] + 1))
        boards, bosses = rows("dungeon", "dungeon_map_tmx"), rows("dungeon", "dungeon_boss_chara")
        for floor in rows("dungeon", "dungeon_map").values():
            if floor["event_id"] == event["id"]:
                board, boss = boards[floor["map_id"]], bosses.get(floor["dungeon_boss_chara_id"], {"sd_chara_id": 0})
                yield from (f"{name}/tmx/{name}_v2_{board['tmx_id']:02}.tmx", f"csb/{name}_Dice_start_{board['start_square_id']:02}.csb")
                if boss["sd_chara_id"] > 6:  # the six of the party have figures
                    yield f"csb/sub_chara_sd_{name}_{boss['sd_chara_id']:02}.csb"

    def missing_pictures(self, event, board):
        """Houses, plants and symbols that stand on the event's board, but have no picture."""
        name = f"e{event['id']:03}"
        frames = plistlib.loads((assets / f"{name}_v2_01.plist").read_bytes())["frames"]
        for kind in rows("event", "event_map_v2_param").values():
            if (kind["event_id"], kind["type"]) == (event["id"], 8):
                folder = f"event/{name}/{'tmx/tiles/symbol' if kind['param_3'] == 'symbol' else kind['param_3']}"
                standing = board.buildings & {*range(kind["param_1"], kind["param_2"] + 1)}
                pictures = {f"{folder}/{gid - kind['param_1'] + 1}.png" for gid in standing}
                yield from (picture for picture in pictures - frames.keys() if not (assets / picture).exists())

    def test_current_and_future_events_have_their_boards_and_rewards(self):
        of_ranking = ("event_exchange_item", "event_rank_reward", "receipt_info")
        tables = {table: {row.get("event_id", row["id"]) for row in rows("event", table).values()}
                  for table in ("event_map_v2_param", "event_item_reward", *of_ranking)}
        collected = {event["event_item_image"] for event in rows("event", "event_base").values()}
        for event in self.current_and_future():
            with self.subTest(event["story_list_title"]):
                lacking = {table for table, ids in tables.items() if event["id"] not in ids}
                self.assertEqual(lacking - set(of_ranking if event["event_type"] == self.Mini else ()), set(), "these tables lack its rows")
                self.assertEqual({file for file in self.files(event) if not (assets / file).exists()}, set(), "these files are missing")
                on_squares = {node.get("image") for node in ET.parse(assets / f"csb/e{event['id']:03}_Dice_item.csb").iter()}
                self.assertEqual(on_squares & collected - {event["event_item_image"]}, set(), "its squares show what another event collects")
                if event["event_type"] != self.Dungeon:
                    board = Board(f"e{event['id']:03}/tmx/e{event['id']:03}_v2.tmx")
                    starts = [f"{x},{y}" for (x, y), _ in board.of_kind(self.Start)]
                    self.assertIn(event["start_pos"], starts, "start_pos is not where its board has the start")
                    self.assertEqual({*self.missing_pictures(event, board)}, set(), "its board needs these pictures")

    def test_an_event_with_dates_does_not_overlap_with_others(self):
        """Of two open events, the game shows only the one with the lower id. One may begin on the day when another ends, at
        a later hour."""
        events, week = [*self.current_and_future()], "月火水木金土日"
        years = {int(year) for event in events for year in re.findall(r"\d{4}", event["unlock_s_date"] + event["unlock_e_date"])}
        years.add(2028)  # for events that come each year, and so name none
        for day in (datetime.date(year, 1, 1) + datetime.timedelta(days) for year in sorted(years) for days in range(365)):
            today, runs = [day.year, day.month, day.day], None
            for event in events:
                first, last = ([now if part == "*" else int(part) for part, now in zip((event[column] or "*/*/*").split("/"), today)]
                               for column in ("unlock_s_date", "unlock_e_date"))
                if first <= today <= last and week[day.weekday()] in (event["unlock_dow"] or week):
                    self.assertFalse(runs and first < today < last, f"on {day} event {runs} runs in place of event {event['id']}")
                    runs = runs or event["id"]

    def test_every_floor_of_a_dungeon_has_a_square_that_leads_on(self):
        boards = rows("dungeon", "dungeon_map_tmx")
        events = {event["id"] for event in self.current_and_future()}
        for floor in rows("dungeon", "dungeon_map").values():
            if floor["event_id"] not in events:
                continue
            name = f"e{floor['event_id']:03}"
            squares = Board(f"{name}/tmx/{name}_v2_{boards[floor['map_id']]['tmx_id']:02}.tmx").squares.values()
            squares_that_lead_on = {self.Start} if floor["boss_type"] == "NA" else self.Bosses
            self.assertTrue(squares_that_lead_on & {kind for kind, _ in squares}, f"map {floor['map_id']}")

    def steps(self, board, goals):
        """How far the party walks from the start to the nearest of these squares. It never turns back."""
        party = {(tile, None) for tile, _ in board.of_kind(self.Start)}  # where it may be, and where it was before
        for steps in range(1, len(board.squares)):
            party = {((x + dx, y + dy), (x, y)) for (x, y), before in party for dx, dy in directions.values()
                     if (x + dx, y + dy) in board.squares and (x + dx, y + dy) != before}
            if any(board.squares[tile][0] in goals for tile, _ in party):
                return steps
        self.fail("no way leads there")

    def test_a_boss_gives_fewer_dice_than_the_way_there_costs(self):
        """Otherwise players could beat the same boss again and again, and would never run out of dice."""
        steps_per_throw = 3.5
        rules, last_floor = rows("sugoroku", "sugoroku_param")[1], rows("dungeon", "dungeon_param")[1]["floor_max"]
        throws = {"SD": rules["silver_dice_recovery_count"], "GD": rules["dice_max_count"]}
        tmx_ids = {id: board["tmx_id"] for id, board in rows("dungeon", "dungeon_map_tmx").items()}
        boards = collections.defaultdict(list)
        for floor in rows("dungeon", "dungeon_map").values():
            event = f"e{floor['event_id']:03}"
            boards[floor["event_id"], floor["boss_type"]].append(Board(f"{event}/tmx/{event}_v2_{tmx_ids[floor['map_id']]:02}.tmx"))
        for reward in rows("dungeon", "dungeon_boss_reward").values():
            event, group = reward["event_id"], reward["reward_gorup_id"]
            steps = min(self.steps(board, self.Bosses) for board in boards[event, reward["boss_type"]])
            if reward["floor_start"] != last_floor:  # which begins again; else the start of the next floor leads back
                steps += min(self.steps(board, {self.Start}) for board in boards[event, "M"])
            prizes = [prize for prize in rows("dungeon", "dungeon_boss_reward_detail").values() if prize["reward_group_id"] == group]
            chances = collections.Counter()
            for prize in prizes:
                chances[prize["reward_detail_id"]] += prize["prob"] / 100
            won = sum(chances[prize["reward_detail_id"]] * throws.get(prize["item_type"], 0) * prize["param"] for prize in prizes)
            self.assertLess(won, steps / steps_per_throw, f"reward group {group}")


class Quizzes(unittest.TestCase):
    def test_every_difficulty_has_a_question_with_answers_in_every_land(self):
        quizzes, lines = (rows("quize_story", table) for table in ("quize_story", "quize_story_detail"))
        for land in rows("sugoroku", "area"):
            self.assertEqual({(quiz["chara_id"], quiz["difficulty"]) for quiz in quizzes.values() if quiz["area_id"] in (0, land)},
                             {(chara, difficulty) for chara in range(1, 7) for difficulty in range(3)}, f"in land {land}")
        answers = "choice_correct", "choice_incorrect", "choice_incorrect_2", "choice_incorrect_3"
        for id, quiz in quizzes.items():
            lines_by_type = {line["type"]: line for line in lines.values() if line["quize_id"] == id}
            self.assertEqual(lines_by_type.keys(), {0, 1, 2}, f"quiz {id}")
            self.assertNotIn("", [lines_by_type[0][answer] for answer in answers[:quiz["difficulty"] + 2]], f"quiz {id}")


class Rooms(unittest.TestCase):
    def test_furniture_stands_on_whole_cells_and_has_the_seats_that_visitors_take(self):
        visits = rows("room", "visit_chara").values()
        for id, piece in rows("room", "furniture").items():
            with self.subTest(piece["name"]):
                nodes = {node.get("name"): node for node in ET.parse(assets / "csb" / piece["csb_name"]).getroot()}
                width, depth = map(int, nodes["Panel"].get("size").split())
                self.assertEqual((width % 128, depth % 60), (0, 0))
                self.assertLessEqual({"gimmick", "collision"}, nodes.keys())
                seats = {"F": range(1, piece["pos_count_f"] + 1), "B": range(10, piece["pos_count_b"] + 10)}
                self.assertEqual({name for name in nodes if name.startswith("POS_")}, {f"POS_{n}" for n in (*seats["F"], *seats["B"])})
                guests = [visit["position"] for visit in visits if visit["furniture_id"] == id]
                seats["R"] = (*seats["F"], *seats["B"])
                self.assertEqual(bool(guests), bool(seats["R"]), "a piece with seats has visitors in the table visit_chara, and no other")
                for seat in (seat for party in guests for seat in party.split(",")):
                    self.assertTrue(seats[seat] if seat in seats else int(seat) in seats["R"], seat)

    def test_visitors_have_a_comment_for_the_guest_book_in_each_of_their_clothes(self):
        clothes_with_comment = {comment["clothes_id"] for comment in rows("room", "visit_chara_comment").values()}
        self.assertLessEqual({visit["clothes_id"] for visit in rows("room", "visit_chara").values()}, clothes_with_comment)

    def test_gifts_to_all_players_exist(self):
        # The first number of each kind of items, with the archive and the table that has them, if any.
        kinds = ((1000000, "common", "clothes"), (400000, "", ""), (300000, "room", "poster"), (200000, "room", "bg"), (100000, "room", "furniture"))
        for id, gift in rows("compensation", "total_comp").items():
            for first, archive, table in kinds:
                if gift["item_id"] >= first:
                    self.assertTrue(not table or gift["item_id"] - first in rows(archive, table), f"gift {id}")
                    break


class Collaborations(unittest.TestCase):
    def test_each_character_of_a_collaboration_has_its_figures(self):
        for role in rows("collaboration", "collabo_chara").values():
            name, who = f"u_sp_{role['collabo_id']:03}", f"{role['chara_id']:02}"
            files = [f"csb/{name}_{part}_{who}.csb" for part in ("Dice_cutin", "Dice_chara", "eve_chara", "Goal_chara")]
            files.append(f"{name}/{name}_CharaSelect_name_{who}.png")
            self.assertEqual([file for file in files if not (assets / file).exists()], [])


class Prices(unittest.TestCase):
    def test_an_item_costs_the_same_in_each_amount_and_less_in_a_sale(self):
        tickets, oden = 4, 7
        casino, dungeon = rows("casino", "casino_param")[1], rows("dungeon", "dungeon_param")[1]
        ordinary = {tickets: casino["coin_for_ticket"] / casino["coin_ticket"],
                    oden: dungeon["retry_cost_coin"] / dungeon["retry_cost_oden"]}  # either pays for another try
        offers = sorted(rows("common", "shop_item_detail").values(), key=lambda offer: offer["is_discount"])
        for offer in offers:
            kind, price = offer["shop_item_id"], offer["cost"] / offer["amount"]
            with self.subTest(f"{offer['amount']} of shop item {kind}"):
                if offer["is_discount"]:
                    self.assertLess(price, ordinary[kind])
                else:
                    self.assertEqual(price, ordinary.setdefault(kind, price))

    def test_daily_draws_ten_draws_and_sales_are_no_dearer(self):
        for gacha in rows("event", "gacha_base").values():
            with self.subTest(gacha["name"]):
                self.assertLessEqual(gacha["daily_coin"], gacha["coin"])
                self.assertLessEqual(gacha["coin_10"], 10 * gacha["coin"])
        for sale in rows("event", "virtual_coin_sale").values():
            self.assertLess(sale["price"], sale["compare_price"])

    def test_a_ticket_wins_fewer_medals_than_it_costs(self):
        """Otherwise a player could exchange the medals for more tickets, and play forever."""
        medals, odds = rows("casino", "picture"), rows("casino", "picture_prob_detail")[1]
        hits = [odds["hit_666"], *(odds[f"hit_{who}"] for who in range(1, 7))]
        game = rows("casino", "casino_cost")[1]
        medals_won_per_ticket = sum(chance * medals[id]["medal_count"] for id, chance in enumerate(hits, 1)) / 100 * game["fill"] / game["cost"]
        towns, rules = rows("sugoroku", "destination").values(), rows("sugoroku", "sugoroku_param")[1]
        throws_to_a_town = 6  # on average
        tickets_per_throw = sum(town["ticket_count"] for town in towns) / len(towns) / throws_to_a_town
        tickets = {"T": 1, "SD": rules["silver_dice_recovery_count"] * tickets_per_throw, "GD": rules["dice_max_count"] * tickets_per_throw}
        for offer in rows("casino", "casino_exchange_item").values():
            if offer["item_type"] in tickets and offer["available_count"] == 9999:
                with self.subTest(offer["item_type"]):
                    self.assertGreater(offer["price"], 1.2 * medals_won_per_ticket * tickets[offer["item_type"]] * offer["param"])

    def test_coins_cost_what_the_store_asks_for_them(self):
        store = dict(re.findall(r"(?m)^([\w.]+) = ¥([\d,]+)$", (assets / "store.txt").read_text()))
        for pack in (*rows("event", "virtual_coin").values(), *rows("event", "virtual_coin_sale").values()):
            self.assertEqual(f"{pack['price']:,}", store.get(pack["product_id"]), f"{pack['product_id']} in files/store.txt")


if __name__ == "__main__":
    unittest.main()
