#pragma once

// Where a tap on a small banner leads: the column tap_action of EventBannerEntity.
enum class BannerAction { Shop = 0, Standby = 1, Event = 2, Picture = 3, Casino = 4, Link = 5 };
