/*
 * Shows message boxes and short floating tips when events ask for them. The system's listeners
 * open the box, have Fill set its text, and store what OK does; closing the box in any way but OK
 * runs `otherwise` instead. A tip is a copy of a template node, placed by FreeHeight where it
 * hides least of the windows, after which it rises, fades and destroys itself. Tips asked for
 * before their view is shown wait in waiting_ until it opens.
 */
#include "client/ui/GameMsgTipSystem.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/figures/FigureStand.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/GUIManager.h"

namespace game {

// ---- MsgBoxUIView

static constexpr float kOkBesideCancel = 210;

void MsgBoxUIView::onInit() {
  // Both actions leave their members before hide(), because onHide calls Unanswered, which would
  // run `otherwise` and drop the OK action. The action runs last, from a local copy, so it can set
  // up another question in the same box.
  contentPane->okBtn->clicked.Add(this, [this] {
    auto action = std::exchange(okBtnOnclick, {});
    otherwise = {};
    hide();
    if (action) action();
  });
  // Cancel has no action of its own: what follows comes from onHide through Unanswered, as with
  // any other closing.
  contentPane->cancleBtn->clicked.Add(this, [this] { hide(); });
}

void MsgBoxUIView::onHide() {
  contentPane->msgText->text.clear();
  Unanswered();
}

void MsgBoxUIView::Unanswered() {
  okBtnOnclick = {};
  // The member is emptied before the call, so an action that closes the box or asks something new
  // can't make itself run twice.
  if (auto action = std::exchange(otherwise, {})) action();
}

void MsgBoxUIView::Fill(const std::string& msg, const std::string& okBtnMsg, bool hasCancel) {
  // The question before. What OK does may have been set for this one already.
  if (auto action = std::exchange(otherwise, {})) action();
  contentPane->msgText->text = msg;
  contentPane->okBtnText->text = LocalText(okBtnMsg);
  contentPane->cancleBtn->GetNode()->SetActive(hasCancel);
  Box& box = *contentPane->okBtn->GetNode()->GetBox();
  // The place is set in both cases because the box is used again: after a question with cancel, OK
  // has to come back from 210 to 0.
  box.SetPosition({hasCancel ? kOkBesideCancel : 0, box.Position().y});
}

void MsgBoxUIView::setMsgText(const std::string& msg, const std::string& okBtnMsg) {
  Fill(msg, okBtnMsg, false);
}

void MsgBoxUIView::setMsgTextWithCancleBtn(const std::string& msg, const std::string& okBtnMsg,
                                           const std::string& cancleBtnMsg) {
  Fill(LocalText(msg), okBtnMsg, true);
  contentPane->cancleBtnText->text = LocalText(cancleBtnMsg);
}

// ---- GameTextTipView

static constexpr float kRise = 100;
// Added once to the text's width and height, so it is the sum of both sides, not the margin on
// each.
static constexpr Vec2 kRoom{80, 20};  // around a text
static constexpr int kAboveWindows = 190;

namespace {

// What the player reads and presses in a window, and how much he minds when it is covered.
struct Seen {
  // In the coordinates of the tips' view, so that it can be compared with a tip's plate.
  Rect area;
  float weight;
};

// Walks the tree below a window and notes what should stay visible. An inactive node ends its
// whole branch. Nested things count separately: a text within a button costs 1 on top of the
// button's 2 for each unit of area they share.
void Look(const Node* view, Node* node, std::vector<Seen>& seen) {
  if (!node->ActiveSelf()) return;
  auto* text = node->Get<Text>();
  bool isButton = node->Get<Button>() || node->Get<Toggle>();
  if (isButton || node->Get<GUIIcon>() || (text && !text->text.empty()))
    seen.push_back({AreaIn(view, node), isButton ? 2.0f : 1.0f});
  if (node->Get<FigureStand>()) {
    constexpr float kWidth = 460, kHeight = 920;
    Rect foot = AreaIn(view, node);
    // The figure's size is given in its own units, and the scale comes from the node's width in
    // the view. A node 100 wide that appears 50 wide gives 0.5, hence an area of 230 by 460,
    // centred on the node and starting at its lower edge.
    float scale = foot.w / node->GetBox()->Size().x;
    seen.push_back({{foot.Center().x - kWidth / 2 * scale, foot.y, kWidth * scale, kHeight * scale}, 1});
  }
  for (Node* child : node->Children()) Look(view, child, seen);
}

}  // namespace

void GameTextTipView::onInit() {
  topResPanelType = TopPlayerShowType::ignore;
  EventController::inst()->AddListener(GameEventType::UIUnlock::VIEW_ONSHOW, contentPane.Get(),
                                       [this](const std::string&) { StepAside(); });
}

// The view stays open, and windows that open later must not hide the tips.
void GameTextTipView::onShown() { contentObject->Get<Canvas>()->SetOrder(kAboveWindows); }

// Where a tip hides least of the uppermost window and of what always lies above windows, not far from its usual place.
float GameTextTipView::FreeHeight(Node* tip) {
  std::vector<Seen> seen;
  // The tips' own view is left out, or a tip would try to avoid itself and the other tips.
  for (auto& window : GUIManager::allShowingView())
    if (window->GetRootTf() != contentObject &&
        (window == GUIManager::CurrWindow() || window->sortingLayerName() == "top" ||
         window->sortingLayerName() == "popup_2"))
      Look(contentObject, window->GetRootTf(), seen);
  constexpr float kStep = 20, kEdge = 0.08f;  // of the screen's height
  // Being 10 units from the usual height costs 50, as much as covering 50 square units of text or
  // 25 of a button.
  constexpr float kDear = 5;                  // what a unit away from there costs
  Rect area = AreaIn(contentObject, tip->Find("plate"));
  float usual = contentPane->rect->GetBox()->Position().y, height = contentObject->GetBox()->Size().y;
  float best = usual, least = std::numeric_limits<float>::max();
  for (float y = height * kEdge; y <= height * (1 - kEdge); y += kStep) {
    // Moves the plate by as much as the tip would move: with the tip at 400 and its plate at 380,
    // trying 500 puts the plate at 480.
    Rect there{area.x, area.y + y - tip->GetBox()->Position().y, area.w, area.h};
    float cost = std::abs(y - usual) * kDear;
    for (auto& [hidden, weight] : seen) {
      Vec2 size = Intersection(there, hidden).Size();
      cost += size.x * size.y * weight;
    }
    // Of equal costs the first, lowest height wins. The usual height is returned untested only if
    // the loop has no step to try.
    if (cost < least) std::tie(least, best) = std::pair(cost, y);
  }
  return best;
}

// A window has opened below the tips: it has its size once it has moved in. What fades already covers none of it.
void GameTextTipView::StepAside() {
  if (!isShowing) return;  // its layout may just be going
  constexpr float kOpening = 0.3f, kSeconds = 0.15f;
  // ShowText gives each tip its CanvasGroup; inactive children are passed over before theirs is
  // read.
  auto isFading = [](Node* tip) { return tip->ActiveSelf() && tip->Get<CanvasGroup>()->Alpha() < 1; };
  for (Node* tip : contentObject->Children())
    if (isFading(tip)) tip->Destroy();
  Tween::Wait(contentPane, kOpening).OnEnd(this, [this, isFading] {
    for (Node* tip : contentObject->Children()) {
      // Asked again, since a tip may have begun to fade during the wait.
      if (isFading(tip))
        tip->Destroy();
      else if (tip->ActiveSelf())
        Tween::MoveBox(tip, {kKeep, FreeHeight(tip)}, kSeconds);
    }
  });
}

// Copies the template, fits the copy to its text, places it and starts its way out. Nothing is
// shown or kept when the view isn't showing.
void GameTextTipView::ShowText(const std::string& msg, Color color) {
  if (!isShowing) return;
  Node* tip = contentPane->rect->Copy(contentObject);
  Text* text = tip->Find("Text")->Get<Text>();
  text->color = color;
  text->text = msg;
  float room = tip->Find("plate")->GetBox()->Size().x, width = text->PreferredWidth();
  bool isLong = width + kRoom.x > room;
  text->wrap = isLong;
  if (isLong) {
    // Its lines become equally long.
    constexpr float kStep = 20, kNarrowest = 300;
    const TextLayout& lines = text->Layout();
    // Starts at the full room and narrows as long as no further line is needed. In a room of 800,
    // a text 1000 wide starts at 720 with two lines and shrinks to a little over 500, so the
    // second line isn't a short rest.
    width = room - kRoom.x;
    while (width > kNarrowest && lines.PreferredHeight(width - kStep) <= lines.PreferredHeight(width))
      width -= kStep;
  }
  text->GetNode()->GetBox()->SetSize({width, text->size});
  tip->GetBox()->SetSize(Vec2{width + kRoom.x, text->PreferredHeight() + kRoom.y});
  tip->SetActive(true);
  // Comes after text and size are set, because FreeHeight measures the plate as it stands at that
  // moment.
  tip->GetBox()->SetPosition({tip->GetBox()->Position().x, FreeHeight(tip)});
  Tween::Fade(tip->GetOrAdd<CanvasGroup>(), 0, upMoveTime).Delay(delayTime);
  // With the default times a tip stands for 2 seconds, then rises and fades for 0.5 and is
  // destroyed. The target is worked out only when the wait is over, because StepAside may have
  // moved the tip meanwhile.
  Tween::Wait(tip, delayTime).OnEnd(tip, [this, tip] {
    Tween::MoveBox(tip, {kKeep, tip->GetBox()->Position().y + kRise}, upMoveTime).OnEnd(tip, [tip] {
      tip->Destroy();
    });
  });
}

void GameTextTipView::DelayHide() {
  // Drops the countdown of an earlier call, which would otherwise still close the view too soon.
  Tween::Kill(contentPane);
  Tween::Wait(contentPane, 2).OnEnd(this, [this] { hide(); });
}

// ---- GameMsgTipSystem

void GameMsgTipSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_MSGBOX, this, &GameMsgTipSystem::ShowMsgBox);
  events->AddListener(GameEventType::SHOWUI_OK_MSGBOX, this, &GameMsgTipSystem::ShowOkMsgBox);
  events->AddListener(GameEventType::SHOWUI_OKCANCLE_MSGBOX, this, &GameMsgTipSystem::ShowOkCancleMsgBox);
  events->AddListener(GameEventType::SHOWUI_TEXTMSGTIP, this, &GameMsgTipSystem::ShowMsgTip);
}

void GameMsgTipSystem::ShowMsgBox(const std::string& msg) {
  auto* opened = GUIManager::OpenView<MsgBoxUIView>([=](MsgBoxUIView* box) { box->setMsgText(msg, "确认"); });
  if (opened)
    opened->okBtnOnclick = {};  // that of the question before; whoever opens the box may set one now
}

void GameMsgTipSystem::ShowOkMsgBox(const std::string& msg, const std::function<void()>& ok) {
  GUIManager::OpenView<MsgBoxUIView>([=](MsgBoxUIView* box) {
    // The text goes first: Fill may run the `otherwise` of the question before, and whatever that
    // sets as the OK action is then replaced by this one. The lambda holds copies of both
    // arguments.
    box->setMsgText(msg, "确认");
    box->okBtnOnclick = ok;
  });
}

void GameMsgTipSystem::ShowOkCancleMsgBox(const std::string& msg, const std::function<void()>& ok) {
  GUIManager::OpenView<MsgBoxUIView>([=](MsgBoxUIView* box) {
    box->setMsgTextWithCancleBtn(msg, "确认", "取消");
    box->okBtnOnclick = ok;
  });
}

void GameMsgTipSystem::ShowMsgTip(const std::string& msg, const Color&) {
  if (auto* view = GUIManager::Shown<GameTextTipView>()) return view->ShowText(msg, {});
  waiting_.push_back(msg);
  gameTextTipView = GUIManager::OpenView<GameTextTipView>([this](GameTextTipView* view) {
    // Several tips may ask for the view before it is there. The first callback takes the whole
    // list and leaves it empty, so later ones repeat nothing.
    for (auto& text : std::exchange(waiting_, {})) view->ShowText(text, {});
  });
}

}  // namespace game
