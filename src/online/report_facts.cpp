#include "online/report_facts.h"

#include "engine/stage.h"
#include "guide/support/defect_reports.h"
#include "online/hub/room.h"
#include "online/session.h"
#include "table/view/current_match.h"

namespace online {

void PlugReportFacts(engine::Stage& stage) {
    Session& session = stage.Shared<Session>();
    stage.Shared<guide::DefectReports>().asksOnlineFacts.Subscribe(session, [&](guide::OnlineFacts& facts) {
        if (const Room& room = stage.Shared<Room>(); room.IsConnectEnd())
            facts.client = {session.LastRoomID, room.Member().PlayerId,
                            stage.Shared<table::CurrentMatch>().state.userIndex};
        if (session.CustamRule()) facts.custamRule = session.CustamRule()->GetStringFormat();
        facts.log = session.log.GetLogText();
        facts.settingString = session.parameter.SettingString;
    });
}

}  // namespace online
