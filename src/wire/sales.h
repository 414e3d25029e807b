#pragma once

#include "wire/values.h"

// What is for sale. `limit` is the time that an offer had left when it was sent.
namespace wire {

struct MstSaleDto {
    int id = 0;
    int jump = 0;
    Text title;
    Text des;
    int mst_product_id = 0;
    TimeSpan limit{};
    int eId = 0;

    void Keys(auto& keys) { keys(id, jump, title, des, mst_product_id, limit, eId); }
};

struct MstSaleBattlePassDto {
    int id = 0;
    Text title;
    Text des;
    int rest_hide_time = 0;
    int mst_product_id = 0;
    TimeSpan limit{};

    void Keys(auto& keys) { keys(id, title, des, rest_hide_time, mst_product_id, limit); }
};

struct MstSaleGrade {
    int id = 0;
    int jump = 0;
    Text title;
    Text des;
    int mst_product_id = 0;
    TimeSpan limit{};

    void Keys(auto& keys) { keys(id, jump, title, des, mst_product_id, limit); }
};

struct MstSaleWeeklyDto {
    int id = 0;
    int mst_product_id = 0;
    TimeSpan limit{};
    List<Text> titles;
    List<Text> deses;

    void Keys(auto& keys) { keys(id, mst_product_id, limit, titles, deses); }
};

struct TblUserPiggyBankDto {
    int coin = 0;
    int buy = 0;
    TimeSpan limit{};
    int get_coin = 0;
    int max_coin = 0;
    int mst_product_id = 0;

    void Keys(auto& keys) { keys(coin, buy, limit, get_coin, max_coin, mst_product_id); }
};

struct ProductMpo {
    int id = 0;
    int platform = 0;
    Text product_id;  // the store's
    int product_type = 0;
    int price = 0;
    Text price_en;
    int volume = 0;
    Text sprite_name;
    Text description;
    Text description_en;

    // Not on the wire.
    bool active = true;

    void Keys(auto& keys) {
        keys(id, platform, product_id, product_type, price, price_en, volume, sprite_name, description, description_en);
    }
};

struct ProductsMpo {
    List<ProductMpo> ProductInfoes;

    void Keys(auto& keys) { keys(Unused(), ProductInfoes); }
};

// When an offer was last shown. Kept on the device.
struct InductionData {
    int eventId = 0;
    int eventIdCount = 0;  // how often within that event
    UtcTime lastOpenDataTime = zeroTime;

    void Keys(auto& keys) { keys(eventId, eventIdCount, lastOpenDataTime); }
};

}  // namespace wire
