"""What the shop promises of a gacha, the gacha has to hold: the player pays for it."""
import collections


def unkept(values):
    """The promises that no draw can keep: a table, the id of its row, a column and a sentence. `values` gives the rows of a
    table as the game gets them."""
    rarities = [{thing["id"]: thing["rarity"] for thing in values(table)} for table in ("furniture", "bg", "poster")]
    held = collections.defaultdict(list)  # by gacha
    for item in values("gacha_item"):
        held[item["gacha_id"]].append(item | {"rarity": rarities[item["item_type"]][item["item_id"]]})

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
