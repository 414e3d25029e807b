#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/object.h"
#include "net/form.h"
#include "wire/account.h"

namespace data {
struct Store;
}

namespace app {

// The progress that a backup holds, as the fields of its upload.
net::Form BackupSet(data::Store& store);

// Copies the player's progress to the server and back: stage.Shared<DeviceChengeController>()
class DeviceChengeController : public engine::Component {
public:
    void RecordSaveServer(std::function<void(bool accepted)> result = {});
    // Fetches the progress that a transfer has left waiting, if there is any.
    void GetUserRestore();
    // Puts it in the place of the saved progress. False if it can't be read, which changes nothing, or if it did not
    // reach the disk: then the server goes on offering it.
    bool Restore(const std::optional<wire::TblUserSaveDtoSmall>& small, std::string_view diarySaveData);

private:
    bool HasAccount() const;
    void RecordLoadServer();
};

}  // namespace app
