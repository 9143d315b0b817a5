"""Copies the dates of an event to its news, banners and furniture, so that only the event's row has to name them."""

end, start, days = ("unlock_e_date", "unlock_e_time"), ("unlock_s_date", "unlock_s_time"), ("unlock_dow",)


def keep_to_events(table, rows, values):
    """Only fills in missing dates. `values` returns the rows of another table as the game gets them."""
    if table not in ("announce", "event_banner", "event_furniture"):
        return
    events, receipts, gachas = ({row["id"]: row for row in values(other)} for other in ("event_base", "receipt_info", "gacha_base"))
    for row in rows:
        id = row["event_id" if table == "event_furniture" else "id_for_image"]
        if table == "announce" and row["type"] == 3:
            id = _event_of(gachas.get(id), events)
        if id in events:
            before, after = 0, 2  # the states of a banner; all else is shown during the event
            period = {before: _eve(events[id]), after: receipts.get(id, {})}.get(row.get("state"), events[id])
            # Stops at the first part that the row has: a row with its own last day may begin before the event.
            for part in end, start, days:
                if any(row[column] for column in part):
                    break
                row |= {column: period.get(column, "") for column in part}


def _event_of(gacha, events):
    """The event during which a gacha is open; None if there is none, or several."""
    owners = [id for id, event in events.items() if gacha and gacha["type"] == 2 and event["gacha_id"] == gacha["id"]]
    return owners[0] if len(owners) == 1 else None


def _eve(event):
    """The dates of a banner that announces an event: until its first day. For a weekly event, the banner has to name the
    days."""
    if event["unlock_dow"]:
        return event | {"unlock_dow": ""}
    return {"unlock_e_date": event["unlock_s_date"], "unlock_e_time": event["unlock_s_date"] and (event["unlock_s_time"] or "0:00")}
