"""Describes which values the columns of the master tables may have. tables.py checks every row by it.

The keys of `columns` are "column", for all tables with such a column, or "table.column". Columns that are not listed may have any
text, or any number from 0 on; columns of the type bool 0 or 1. The values describe a column's content:
    "area"                  the id or the name of a row in the table `area`, or several of them, separated by ","
    "event_story.story_id"  a value of that column in the table `event_story`
    "csb/{}"                a part of a file's name; the file must be one of the game's assets
    When("type", {...})     one of these descriptions, depending on the column `type` of the same row
    Figure("chara_id")      clothes in which the character that this column names can appear in stories
    Required("area")        as described in the brackets, and the value must not be missing
    a function              takes the text, and returns what is wrong with it, or None
"""
import datetime
import re
from typing import NamedTuple


class When(NamedTuple):
    column: str
    kinds: dict


class Figure(NamedTuple):
    chara: str


class Required(NamedTuple):
    kind: object = None
    lack: str = "is missing"


def written(pattern, lack):
    return lambda text: None if re.fullmatch(pattern, text) else lack


def one_of(*words):
    return lambda text: None if text in words else f"is none of {', '.join(words)}"


def between(least, most):
    def lack(text):
        try:
            number = float(text)
        except ValueError:
            return "is no number"
        return None if least <= number <= most else f"is below {least}" if number < least else f"is too much: at most {most}"
    return lack


def date(text):
    try:
        parts = re.fullmatch(r"([0-9]{4}|\*)/([0-9]{1,2}|\*)/([0-9]{1,2}|\*)", text).groups()
        datetime.date(*(usual if part == "*" else int(part) for part, usual in zip(parts, (2024, 1, 1))))
    except (AttributeError, ValueError):
        return "is no date such as 2024/1/31"


number, flag = between(0, 2**31 - 1), between(0, 1)
price = Required(number, "is missing; write 0 for what is free")
share, percent = between(0, 1), between(0, 100)
time = written("([01]?[0-9]|2[0-3]):[0-5][0-9](:[0-5][0-9])?", "is no time such as 4:30")
days = written("[日月火水木金土](,[日月火水木金土])*", "are no days such as 土,日")
place = written("[0-9]+,[0-9]+", "is no place such as 16,30")
color = written("[0-9a-fA-F]{6}", "is no colour such as ffcc00")
version = written(r"[0-9]+(\.[0-9]+){0,2}", "is no version such as 1.2.3")
link = written("https?://[!-~]+", "is no link such as https://example.com/page")
of_the_six = written("[0-9]+(,[0-9]+){5}", "does not have six numbers, one for each character")
reward = written("[0-9]+(,[0-9]+){2}", "does not have three numbers: tickets, money and coins")
seats = written("[FBR]|[0-9]+(,[0-9]+)*", "is none of F, B, R and seats such as 1,3")
music = one_of("bgm_sugoroku", "bgm_room", "bgm_quiz", "bgm_casino", "bgm_slot_fever", "bgm_boss", "bgm_event")
voice = "tmp/cc/{}.png"
things = {"F": "furniture", "B": "bg", "P": "poster", "C": "clothes"}
answers = "choice_correct", "choice_incorrect", "choice_incorrect_2", "choice_incorrect_3"

columns = {
    # When a row is valid, and for which versions of the app and which players
    "unlock_s_date": date, "unlock_e_date": date, "list_date": date, "unlock_s_time": time, "unlock_e_time": time,
    "unlock_dow": days, "ios_ver": version, "android_ver": version, "min_version_android": version,
    "unlock_trip_level": of_the_six, "unlock_love_rate": of_the_six, "album_voice.unlock_trip_level": "trip_exp.level",
    # The board
    "area_id": "area", "area.lottery_target": "area", "destination_id": "destination",
    "area.tmx_path_v2": "{}", "area.signboard_path": "{}_01.png", "bg_effect_group": "bg_effect.group_id",
    "start_pos": place, "start_caravan_direction": between(0, 3),
    "reward_value_great": reward, "reward_value_middle": reward, "reward_value_small": reward,
    "lucky_square.type": flag, "event_square.type": between(0, 2), "event_square.area_id": number,
    "square_type": between(0, 6), "effect_type": one_of("A", "M", "W", "WA", "D", "S"),
    "trip_reward.level": "trip_exp.level", "trip_reward.type": one_of("0", "1", "4", "5"), "trip_reward.reward_value": When("type", {"0": "chara_story", "4": "poster"}),
    "video_reward_type": one_of("0", "1", "2"),
    # The party and its rooms
    "chara_id": "chara", "sub_chara_id": "sub_chara", "default_clothes_id": "clothes", "visit_chara.clothes_id": "clothes",
    "visit_chara_comment.clothes_id": "clothes", "furniture_id": "furniture", "set_visit_chara_id": "visit_chara",
    "clothes.plist_name": "{}.plist", "special_csb": "csb/{}.csb", "visit_chara.position": seats, "sample_pos": between(0, 19),
    "poster_pos_1": place, "poster_pos_2": place, "visit_room_rate": percent, "steal_money_rate": share,
    "sub_chara_visit_rate": percent, "sub_chara_visit_to_set_rate": percent, "rarity": between(0, 3), "target_rarity": between(0, 3),
    # The shop
    "gacha_id": "gacha_base", "shop_item_id": "shop_item", "gacha_item.item_id": When("item_type", {"0": "furniture", "1": "bg", "2": "poster"}),
    "gacha_item.item_type": between(0, 2), "gacha_base.type": between(0, 2), "gacha_item_id": "gacha_item",
    "gacha_base.bonus_group": "gacha_bonus.bonus_group", "bonus_group_10": "gacha_bonus.bonus_group",
    "gacha_base.id": between(5, 99_999), "room.id": between(1, 99_999),  # other numbers mean other goods at the server
    "step_gacha_id": "step_gacha_base", "param": When("item_type", things), "gacha10_target": flag, "scope_of_items": flag,
    "target_count": between(0, 9),
    "announce_id": "announce", "bonus_id": "virtual_coin_bonus_base",
    "virtual_coin.type": between(1, 6), "virtual_coin_sale.type": between(7, 9), "coin_id": between(1, 9),
    "virtual_coin_sale.is_open": Required(lack="is missing; write 1 to open the sale, 0 to keep it closed"),
    "product_id": written(r"\w+(\.\w+)+", "is no product such as game.sample.coin.01"),
    # Prices: an item for sale without one would be free by mistake
    **dict.fromkeys(("cost", "price", "price_of_coin", "gacha_base.coin", "add_coin", "extend_ticket", "extend_coin", "furniture_L_ticket"), price),
    "ticket": When("type", {"1": price}), "daily_coin": When("type", {"1": price, "2": price}), "furniture_S_ticket": When("item_type", {"F": price}),
    # Stories
    "left_chara_id": "speaker", "right_chara_id": "speaker", "album_chara.chara_id": "speaker",
    "album_chara_detail_2nd.chara_id": "speaker", "mob_chara_id": "mob_chara", "goal_story_detail.story_id": "goal_story",
    "goal_special_story_detail.story_id": "goal_special_story", "chara_story_detail.story_id": "chara_story",
    "limited_story_detail.story_id": "limited_story", "event_story_detail.story_id": "event_story.story_id",
    "event_story.story_id": "event_story_detail.story_id",
    "tutorial.chara_id": "npc", "tutorial.param_2": When("phase", {"11": "offer_for_newcomers"}), "album_voice.chara_id": "speaker", "bgm": music,
    "left_clothes": Figure("left_chara_id"), "right_clothes": Figure("right_chara_id"), "clothes_id": Figure("chara_id"),
    "album_chara.clothes": Figure("chara_id"), "collabo_chara_story_clothes_id": Figure("chara_id"),
    "dungeon_boss_chara.clothes_id": Figure("real_chara_id"),
    "anim": between(0, 10), "left_anim": between(0, 10), "right_anim": between(0, 10), "pose": between(0, 6),
    "left_pose": between(0, 6), "right_pose": between(0, 6), "face": between(0, 4), "left_face": between(0, 4), "right_face": between(0, 4),
    "omikuji_story_detail.story_id": "destination", "quize_id": "quize_story", "bg_id": "bg_story_{:03}.jpg",
    "bg_conv_win": "story_{:02}.png", "cutin_image_path": "{}", "talking_chara": between(0, 4),
    "bg_effect": one_of("zoom_in", "zoom_out", "shake", "white_in", "white_out", "black_in", "black_out"),
    "chara_combination": written("[01](,[01]){5}", "does not say 0 or 1 for each of the six characters"),
    "unlock_story_type": one_of("G", "GS", "C", "E", "CA", "CO", "L"), "quize_story.difficulty": between(0, 2),
    "unlock_story_id": written("[0-9]+(-[0-9]+)?(,[0-9]+(-[0-9]+)?)*", "are no stories such as 3,7 or 12-3"),
    "high_earnings": reward, "middle_earnings": reward, "low_earnings": reward,
    **dict.fromkeys(answers, When("choice_type", {"P": "{}"})),
    "quize_story_common_detail.type": one_of("S", "T"), "quize_story_detail.type": between(0, 2), "omikuji_story_detail.type": between(0, 3),
    # Events and news
    "event_id": "event_base", "receipt_info.id": "event_base", "first_event_story_id": "event_story.story_id", "event_type": between(0, 2),
    "lobi_id": When("event_type", dict.fromkeys("02", Required(lack="is missing; the ranking service knows the event by it"))),
    **dict.fromkeys(("event_topic_image", "exchange_ticket_image", "exchange_ticket_line_image"),
                    When("event_type", {"0": Required("{}"), "1": "{}", "2": Required("{}")})),
    "event_item_reward.param": When("item_type", things | {"S": "event_story.story_id"}),
    "event_item_reward.need_loop": written("0", "keeps everybody from this reward and from those after it; leave it out"),
    "event_exchange_item.item_type": one_of("F", "C"), "furniture_L_id": When("item_type", things), "furniture_S_id": "furniture",
    "event_furniture.item_id": "furniture", "banner_background_color": color, "banner_title_color": color,
    "banner_term_color": color, "banner_outline_color": color, "chara_select_bg": "{}",
    "collabo_id": "collabo_base", "collabo_clothes_id": "clothes", "collabo_base.story_id": "collabo_story_detail.story_id",
    "collabo_base.id": "csb/u_sp_{:03}_TOP_scene.csb",
    "voice_collabo_title": voice, "event_banner.type": between(0, 3), "event_banner.state": between(0, 3), "tap_action": between(0, 5),
    "event_banner.id_for_image": When("tap_action", dict.fromkeys("01345", "event_base") | {"2": Required("event_base")}),
    "event_banner.popup_image_path": When("tap_action", {"3": Required("{}")}),
    "event_banner.link": When("tap_action", {"5": Required(link)}), "btn_type": between(0, 3),
    "announce.type": Required(between(1, 4)), "announce.description": When("type", {"1": Required()}),
    "announce.id_for_image": When("type", {"1": "event_base", "2": Required("event_with_gacha"), "3": Required("gacha_base"), "4": "event_base"}),
    "announce.l_image_path": When("type", {"4": Required("{}")}), "personal_announce.description": Required(),
    "event_map_v2_param.param_3": When("type", {"8": one_of("stall", "plant", "symbol"), "9": color}),
    # Dungeons
    "dungeon_boss_chara_id": "dungeon_boss_chara", "dungeon_map.map_id": "dungeon_map_tmx", "init_chara_id": "chara",
    "rescue_chara_id": "chara", "rescue_chara_clothes_id": "clothes", "dungeon_clothes_effect.clothes_id": "clothes",
    "real_chara_id": "speaker", "sd_chara_id": "speaker", "real_chara_action_pattern_id": "real_chara_action_pattern.pattern_id",
    "story_id_pre_battle": "event_story.story_id", "story_id_after_battle": "event_story.story_id",
    "reward_gorup_id": "dungeon_boss_reward_detail.reward_group_id", "purchase_double_dice_shop_detail_id": "shop_item_detail",
    "map_type": one_of("L", "M", "B"), "boss_type": one_of("L", "M", "NA"), "ground_color": color, "level_color": color,
    "atk_color": color, "hp_color": color, "dice_battle_miss_rate": share, "dice_battle_boss_atk_factor": share,
    "dice_battle_critical_rate": share,
    "action": one_of("DEFAULT", "CUTIN", "ATK", "DMG", "CRDMG", "MISS", "WIN", "LOSE"),
    # The casino
    "casino_exchange_item.param": When("item_type", things | {"S": "casino_story_detail.story_id"}), "story_image": "{}",
    "fever_turn_id": "fever_turn", "picture_prob_id": "picture_prob", "fever_type": between(0, 2), "picture_prob.type": between(0, 3),
    "slot_chara.type": between(0, 8), "slot_interstitial_prob": percent,
    "picture.medal_count": between(-2**31, 2**31 - 1),  # three skulls cost medals
    # The whole game
    "common_search_path.path": "manifest/prd/{}.manifest", "event_ng_user_name.type": flag, "ad_interstitial_show_percent": percent, "max_bgm_volume": share, "max_se_volume": share, "max_voice_volume": share,
    "default_bgm_volume": share, "default_se_volume": share, "default_voice_volume": share, "native_ad_imp_scale": share,
    **dict.fromkeys(("policy_url", "license_url", "review_url", "twitter_url", "redirect_url_facebook", "redirect_url_twitter",
                     "redirect_url_line", "help_link", "payment_law_link", "commercial_law_link", "link"), link),
    # Pictures, layouts and voices
    "image": Required("{}"), "image_path": "{}", "image_L": "{}", "l_image_path": "{}",
    "event_banner.image_path": Required("banner_m/{}.png"), "gacha_base.image_path": Required("banner_l/{}.png"),
    "banner_image": "banner_l/{}", "banner_image_small": "banner_m/{}", "event_item_image": "{}", "event_rule_image": "{}", "boss_bg_image": "{}",
    "csb_name": "csb/{}",
    "voice": voice, "voice_path": voice, "voice_chara_select": voice, "voice_dice_cuttin": voice, "voice_dice_recover_event": voice,
    "voice_dice_recovery": voice, "voice_haert_max": voice, "voice_kick_out": voice, "voice_video_square_failed": voice,
    "dice_battle_dice1": voice, "dice_battle_dice2": voice, "dungeon_party_voice.win": voice, "dungeon_party_voice.lose": voice,
    "dungeon_party_voice.retry": voice, "give_up": voice,
    "voice_path_cutin": voice, "voice_path_atk": voice, "voice_path_dmg": voice, "voice_path_crdmg": voice, "voice_path_miss": voice,
    "voice_to_visit_slot": voice, "voice_video_square_reward": voice,
}

# Tables in which no number may be missing or be there twice: (first column, last column, group column). A row covers
# the numbers from its first column's to its last column's. Each value of the group column has a series of its own, from
# 1 on. With True, several rows may have the same number.
series = {
    **dict.fromkeys(("chara", "destination", "dungeon_party_voice", "npc", "picture", "sub_chara"), ("id", "id", "")),
    "trip_exp": ("level", "level", ""), "goal_story": ("phase", "phase", "destination_id"),
    "dungeon_party_level": ("target_level_start", "target_level_end", ""),
    "dungeon_boss_reward_item": ("target_floor_start", "target_floor_end", ""),
    "event_item_reward": ("id", "id", "event_id"), "event_rank_reward": ("start", "end", "event_id"),
    "picture_prob_detail": ("picture_prob_id", "picture_prob_id", ""),
    "step_gacha_base": ("step_count", "step_count", "gacha_id"),
    "login_bonus": ("login_bonus_id", "login_bonus_id", "", True),
}

# Tables whose rows a player reaches one after the other: the column that must not decrease, and the column that groups
# the rows.
climbs = {"event_item_reward": ("reward_score", "event_id")}

# Tables whose rows need parts in another table, as a story needs its lines. The values are the columns that name the
# row.
parts = {
    **{story: (f"{story}_detail.story_id",) for story in ("chara_story", "goal_special_story", "goal_story", "limited_story")},
    "gacha_base": ("gacha_item.gacha_id",), "quize_story": ("quize_story_detail.quize_id",),
    "virtual_coin_bonus_base": ("virtual_coin_bonus_item.bonus_id",),
    "destination": ("goal_story.destination_id", "omikuji_story_detail.story_id"),
}

# Tables in which the game searches for these columns, and uses only the first valid row that it finds.
keys = {"event_base": (), "collabo_base": (), "event_story": ("story_id",), "goal_special_story": ("destination_id", "chara_combination"),
        "gacha_10_bonus": ("gacha_id", "count"), "virtual_coin": ("type",), "virtual_coin_sale": ("type",),
        "casino_cost": ("type",), "fever_turn": ("fever_type",), "picture_prob": ("fever_type", "type")}

# Columns whose values must be unique, for each value of the second column if there is one. Then what would happen
# otherwise.
unique = {"lobi_id": ("", "whose old scores would win all rewards here; give this event a ranking with a new name"),
          "sale_term_version": ("type", "and who has bought there could not buy here; give this sale a higher one")}

# Tables with a single row, which has the rules or the texts of a part of the game.
singles = {"casino_param", "collabo_word_param", "common_param", "dungeon_param", "event_common_param", "event_word_param",
           "quiz_param", "room_param", "sugoroku_param", "word_param"}

# Tables whose rows are always valid: the game ignores their unlock_ and android_ columns.
timeless = {"area", "chara", "destination", "event_square", "goal_special_story", "goal_story", "lucky_square", "mystery_square",
            "npc", "slot_chara"}

# Columns that are filled either in all rows of a table or in none. A row without them was probably separated from
# another one by a blank line.
needed = {"amount", "chara_id", "clothes_id", "collabo_name", "csb_name", "destination_id", "event_id", "exp", "furniture_id",
          "gacha_count_at_once", "gacha_item_id", "init_chara_id", "item_id", "item_type", "level", "list_date", "map_id", "message",
          "name", "param", "phrase", "plist_name", "recovery_count", "shop_item_id", "step_gacha_id", "story_id", "story_list_title",
          "text", "title",
          # Without these a visitor never comes, and posters have no place on a wallpaper
          "position", "visit_room_rate", "visit_time_max", "poster_pos_1", "poster_pos_2",
          # Without these, players would not get a message, an offer, a campaign's gifts, a draw, or what a square has announced
          "announce_id", "available_count", "bonus_id", "coin_id", "fill", "interval", "item_count_factor", "prob",
          "purchase_count_limit", "reward_value_great", "reward_value_middle", "reward_value_small", "sid", "step_item_prob",
          # Without these, an event would show the summer festival's items, rules and banners, which its layouts contain
          "eve_item_name", "counter_suffix", "event_item_image", "event_rule_image", "banner_image", "banner_image_small",
          "banner_title_color", "banner_term_color", "banner_outline_color",
          # What each of the six characters says
          "dice_recovery_comment", "review_comment", "comming_soon_comment", "event_standby_comment", "video_square_failed_comment",
          "video_square_event_item_failed_comment", "video_square_event_item_comment",
          "phrase_qzo", "phrase_vusk", "phrase_mipt", "phrase_gwob", "phrase_veft", "phrase_wemb"}

# The space for a text on the screen: letters in a line, and lines. The names are as in `columns`.
windows = {"phrase": (18, 4), "unlock_hint": (11, 3), **dict.fromkeys(answers, (13, 2)), "eve_item_name": (8, 1), "event_story.title": (10, 2),
           **{f"{thing}.{column}": window for thing in ("furniture", "bg", "poster") for column, window in (("name", (12, 1)), ("comment", (17, 2)))}}

# Endings of two columns' names, such as level_start and level_end: the second must not be less than the first.
spans = (("start", "end"), ("_min", "_max"), ("_lower", "_higher"), ("_s_date", "_e_date"), ("list_date", "unlock_e_date"))
