"""The kinds of goods that the game knows, read from their table in Goods.cpp."""
import re

from .columns import things
from .problem import Problem

source = "Service/Shop/Goods.cpp"
# The tables whose ids are added to the number of their goods.
numbered = things | {"CE": "event_base", "EI": "event_base"}
# Only the rewards of an event tell which event's tickets or items they are; and a story is a reward only where it is opened.
of_event = {"event_item_reward", "event_rank_reward", "dungeon_boss_reward_detail"}
rewards = {"E": of_event, "CE": of_event, "EI": of_event, "S": {"event_item_reward", "casino_exchange_item"}}


class Goods:
    """`codes` has their letters, `shop_items` their ids in the item shop, `numbers` their ranges at the server. `ends` tells for
    a table from which id on the server has no number."""

    def __init__(self, classes, problems):
        self.codes, self.shop_items, self.numbers, self.ends = [], [], [], {}
        path = classes / source
        text = path.read_text() if path.exists() else ""
        for row in re.finditer(r'\{\.code = "(\w+)"(.*?)(?=\{\.code|\n\};)', text, re.S):
            number = lambda field, usual: int((re.findall(rf"\.{field} = ([\d']+)", row[2]) or [usual])[0].replace("'", ""))
            complain = lambda message: problems.append(Problem(path, text.count("\n", 0, row.start()) + 1, message))
            first, shop_item = number("number", "0"), number("shopItem", "0")
            numbers = range(first, first + number("ids", "1")) if first else range(0)
            if row[1] in self.codes or shop_item in self.shop_items or self.has_number(first):
                complain(f"{row[1]} has the letters, the number or the shop item of a row above it")
            if shop_item and not (first and ".saleName" in row[2]):
                complain(f"{row[1]} is in the shop, and so needs a number and a saleName")
            if ".name" in row[2] and not (".image" in row[2] and ".loginImage" in row[2]):
                complain(f"{row[1]} has a name, and so needs an image and a loginImage")
            self.codes.append(row[1])
            self.shop_items += [shop_item] if shop_item else []
            self.numbers.append(numbers)
            self.ends[numbered.get(row[1])] = len(numbers)

    def has_number(self, number):
        return any(number in numbers for numbers in self.numbers)

    def lack(self, table, column, value, rows):
        """What is missing for a value of the master data, whose `rows` stand by table and id; None when nothing is."""
        wanted = None
        if column == "item_type" and table not in rewards.get(value, {table}):
            return f"{value} is no reward here, only in {', '.join(sorted(rewards[value]))}"
        if column == "item_type" and isinstance(value, str) and value not in self.codes:
            wanted = f'.code = "{value}"'
        if (table, column) == ("shop_item", "id") and value not in self.shop_items:
            wanted = f".shopItem = {value}"
        if column == "id" and value >= self.ends.get(table, value + 1):
            return f"{value} is too much: the server has numbers up to {self.ends[table] - 1}"
        if (table, column) in (("total_comp", "item_id"), ("item_recall", "item_id")):
            for code, numbers in zip(self.codes, self.numbers):
                if value in numbers:
                    kind, id = numbered.get(code), value - numbers.start
                    return f"there is no {kind} {id}" if kind and id not in rows[kind] else None
            wanted = f".number = {value}"
        return wanted and f"no goods have {wanted} in Classes/{source}"
