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

// Until the title is opened anew. What a restore has replaced is shown there, and the dialogs of other scenes end.
engine::Routine TitleOpens(engine::Stage& stage);

// Copies the player's progress to the server and back: stage.Shared<DeviceChengeController>()
class DeviceChengeController : public engine::Component {
public:
    using Result = std::function<void(bool succeeded)>;

    void RecordSaveServer(Result result = [](bool) {});
    // Fetches the progress that a transfer has left waiting, and tells the player. Fails if there is none. Until it is
    // fetched the server accepts no backup.
    void GetUserRestore(Result result = [](bool) {});
    // Puts it in the place of the saved progress. False if it can't be read, which changes nothing. The server goes on
    // offering it until it is on disk.
    bool Restore(const std::optional<wire::TblUserSaveDtoSmall>& small, std::string_view diarySaveData);

private:
    bool HasAccount() const;
    void SetRestoreZero(Result result = [](bool) {});  // says that a restore is in place, once it is on disk
    engine::Routine FinishTransfer(Result result);
    engine::Task<bool> RecordLoadServer();

    engine::Started restoring;
};

}  // namespace app
