"""Gives the news, banners and furniture of an event the dates of that event, so that only the event needs any."""

end, start, days = ("unlock_e_date", "unlock_e_time"), ("unlock_s_date", "unlock_s_time"), ("unlock_dow",)


def keep_to_events(table, rows, values):
    """Fills in what rows that name an event leave out of their schedules. `values` gives the rows of another table as the game
    gets them."""
    if table not in ("announce", "event_banner", "event_furniture"):
        return
    events, receipts, gachas = ({row["id"]: row for row in values(other)} for other in ("event_base", "receipt_info", "gacha_base"))
    for row in rows:
        id = row["event_id" if table == "event_furniture" else "id_for_image"]
        if table == "announce" and row["type"] == 3:
            id = _event_of(gachas.get(id), events)
        if id in events:
            of_state = {0: _eve(events[id]), 2: receipts.get(id, {})}  # a banner's: before the event, after it
            period = of_state.get(row.get("state"), events[id])
            for part in end, start, days:  # what has a last day of its own may begin before the event, too
                if any(row[column] for column in part):
                    break
                row |= {column: period.get(column, "") for column in part}


def _event_of(gacha, events):
    """The id of the one event with which a gacha comes and goes."""
    owners = [id for id, event in events.items() if gacha and gacha["type"] == 2 and event["gacha_id"] == gacha["id"]]
    return owners[0] if len(owners) == 1 else None


def _eve(event):
    """When an event is about to begin: until its first day, or on days of the week that the banner has to name."""
    if event["unlock_dow"]:
        return event | {"unlock_dow": ""}
    return {"unlock_e_date": event["unlock_s_date"], "unlock_e_time": event["unlock_s_date"] and (event["unlock_s_time"] or "0:00")}
