#pragma once

// Where a tap leads: EventBannerEntity::tap_action.
enum class BannerAction { Shop = 0, Standby = 1, Event = 2, Picture = 3, Casino = 4, Link = 5 };
