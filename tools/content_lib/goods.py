"""Reads from Goods.cpp which kinds of goods the game knows, and finds others in the master tables."""
import re

from .columns import things
from .problem import Problem

source = "Service/Shop/Goods.cpp"
# The server's number for an item is the kind's number plus the item's id in the kind's table.
numbered = things | {"CE": "event_base", "EI": "event_base"}
# Goods that can be rewards only in these tables: an event's tickets and items need an event, and only some screens can
# play a story.
of_event = {"event_item_reward", "event_rank_reward", "dungeon_boss_reward_detail"}
rewards = {"E": of_event, "CE": of_event, "EI": of_event, "S": {"event_item_reward", "casino_exchange_item"}}


class Goods:
    """`codes`: the letters of each kind of goods; `shop_items`: their ids in the item shop; `numbers`: their ranges of
    numbers at the server; `ends`: for each table, the first id that is too high for its range."""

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
            if shop_item and not (first and ".purchaseName" in row[2]):
                complain(f"{row[1]} is in the shop, and so needs a number and a purchaseName")
            if ".name" in row[2] and not (".image" in row[2] and ".loginImage" in row[2]):
                complain(f"{row[1]} has a name, and so needs an image and a loginImage")
            self.codes.append(row[1])
            self.shop_items += [shop_item] if shop_item else []
            self.numbers.append(numbers)
            self.ends[numbered.get(row[1])] = len(numbers)

    def has_number(self, number):
        return any(number in numbers for numbers in self.numbers)

    def lack(self, table, column, value, rows):
        """Says what is wrong with a value in the master tables, or None. `rows` has all their rows by table and id."""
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
