/*
 * Lets a developer type a command and run it. F1 sets a flag, the next Update builds the box, and
 * its button closes the box, keeps the text and hands it to sendGMCodeToServer. That method runs
 * commands with a leading "!" here and sends the others to the server. The text stays in gmCode,
 * so the box opens with the last command filled in.
 */
#include "client/game/GMCheatCode.h"

#include "client/config/GameFacts.h"
#include "client/messages/DeveloperMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/ui/FGUI.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "engine/base/Settings.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/World.h"

namespace game {

void GMCheatCode::Install() {
  if (DeviceSettings().GetInt("developer"))
    Node::Create("GMCheatCode", World::KeptRoot())->Add<GMCheatCode>();
}

void GMCheatCode::init() {
  // Uses |= because another key may arrive before Update runs; a plain assignment would then lose
  // the F1.
  Keyboard::OnKey().Add(this, [this](Key key, const std::string&) { isActivate |= key == Key::kF1; });
}

void GMCheatCode::Update() {
  if (!isActivate || box_) return;
  box_ = BuildLayout("GMCheatCode", FGUI::inst()->GetNode());
  auto* input = box_->GetAll<InputField>()[0];
  input->SetValue(gmCode, true);
  box_->GetAll<Button>()[0]->clicked.Add(this, [this, input] {
    gmCode = input->Value();
    LogInfo("Click me");
    isActivate = false;
    box_->Destroy();
    sendGMCodeToServer();
  });
}

void GMCheatCode::sendGMCodeToServer() {
  if (gmCode.empty()) return;
  if (gmCode[0] == '!') {
    // "!buff:3,7" gives "!buff" and "3,7". Anything after a second colon is ignored.
    auto parts = Split(gmCode, ':');
    return RunHere(parts[0], parts.size() > 1 ? parts[1] : "");
  }
  Send(Of(&Request_Gm_Command::command, gmCode));
}

void GMCheatCode::RunHere(std::string_view name, std::string_view argument) {
  EventController* events = EventController::inst();
  if (name == "!test_1") {
    for (auto type : {ReceiveInfoUIType::UnLockDrawing, ReceiveInfoUIType::DrawingUpLv,
                      ReceiveInfoUIType::ActivateDrawing})
      AnnouncePopUp(std::make_shared<queueItem>(type, "", 101, 0, 1));
    events->TriggerEvent(GameEventType::ReceiveEvent::GO_ON);
  } else if (name == "!buff" || name == "!skill") {
    auto numbers = Split(argument, ',');
    auto first = ToNumber<int>(Trim(numbers[0])), second = ToNumber<int>(Trim(numbers.back()));
    using Combat = GameEventType::CombatEvent;
    // The size must be checked too: for "5" alone, front and back are the same element, so both
    // numbers would be valid. "3,x" fails because the second is no number.
    if (numbers.size() == 2 && first && second)
      events->TriggerEvent(name == "!buff" ? Combat::COMBAT_ADDBUFF_TEST : Combat::COMBAT_USESKILL_TEST,
                           *first, *second);
  } else if (name == "!test001") {
    events->TriggerEvent(GameEventType::UseAdvancedEquip, std::function<void()>([this] { testcabck(); }),
                         std::vector<int>{12074, 12083, 12102}, LocalText("会被用于这次制作，仍要继续吗？"));
  }
}

void GMCheatCode::testcabck() { LogInfo("C测试完成"); }

}  // namespace game
