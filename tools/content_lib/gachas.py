"""Checks the tables of the gachas. Players pay for draws, so the shop's guarantees must be true."""
import collections


def unkept(values):
    """Finds guarantees that no draw can fulfil, as table, row id, column and message. `values` returns the rows of a table
    as the game gets them."""
    held = _held(values)
    for gacha in values("gacha_base"):
        if gacha["coin_10"] and not any(item["gacha10_target"] and item["guarantee_prob"] and item["rarity"] >= gacha["gacha10_rarity"]
                                        for item in held[gacha["id"]]):
            yield "gacha_base", gacha["id"], "gacha10_rarity", "the gacha holds nothing that can be the sure one of ten"

    for table in ("gacha_10_bonus", "step_gacha_base"):
        for promise in values(table):
            fitting = [item for item in held[promise["gacha_id"]] if item["prob"] and
                       (item["is_event_gacha_item"] or not promise["scope_of_items"]) and
                       (item["rarity"] == promise["target_rarity"] or table == "gacha_10_bonus" and not promise["target_rarity"])]
            if promise["target_count"] and not fitting:
                yield table, promise["id"], "target_rarity", "the gacha holds nothing of the kind"

    odds = {(row["gacha_item_id"], row["step_count"]) for row in values("step_gacha_item_prob")}
    for step in values("step_gacha_base"):
        for item in held[step["gacha_id"]] if step["gacha_prob_rate"] > 1 else ():
            if (item["id"], step["step_count"]) not in odds:
                yield "gacha_item", item["id"], "prob", f"step {step['step_count']} has odds of its own, and none for this in step_gacha_item_prob"


def underpriced(values):
    """Finds prices so low that selling the drawn items nearly pays for the next draw, again and again. Draws that are
    limited to one a day, or to one for each step, may be free."""
    held, once_a_day = _held(values), 0
    for gacha in values("gacha_base"):
        items = held[gacha["id"]]
        back = sum(item["prob"] * item["earnings"] for item in items) / (sum(item["prob"] for item in items) or 1)
        for column, draws in ("coin", 1), ("coin_10", 10):
            is_offered = column == "coin" or gacha[column]
            if gacha["type"] != once_a_day and is_offered and gacha[column] <= 2 * draws * back:
                yield "gacha_base", gacha["id"], column, f"is too little: what comes sells for {draws * back:.1f} coins; ask for more than twice as much"


def unnamed(values):
    """Finds gachas that are open only during their event, but belong to none: they would never be open."""
    brought = {event["gacha_id"] for event in values("event_base")}
    for gacha in values("gacha_base"):
        if gacha["type"] == 2 and gacha["id"] not in brought and not gacha["unlock_e_date"]:
            yield "gacha_base", gacha["id"], "type", "2 is there only while its event runs, and no event has this gacha_id; write it there, or end the gacha with an unlock_e_date"


def undated(values):
    """Finds undated news of a gacha that is open only during its events. They take the dates of the gacha's event, but with
    several events, or none, they would be shown every day."""
    events = collections.Counter(event["gacha_id"] for event in values("event_base"))
    without = {gacha["id"] for gacha in values("gacha_base") if gacha["type"] == 2 and events[gacha["id"]] != 1}
    for news in values("announce"):
        if news["type"] == 3 and news["id_for_image"] in without and not news["unlock_dow"] and not news["unlock_e_date"]:
            yield "announce", news["id"], "id_for_image", "the news would keep to the days of one event, but this gacha has several or none; give them an unlock_dow or unlock_e_date"


def _held(values):
    """Each with the columns of its furniture, wallpaper or poster."""
    things = [{thing["id"]: thing for thing in values(table)} for table in ("furniture", "bg", "poster")]
    held = collections.defaultdict(list)
    for item in values("gacha_item"):
        held[item["gacha_id"]].append(things[item["item_type"]][item["item_id"]] | item)
    return held
