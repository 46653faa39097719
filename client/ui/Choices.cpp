#include "client/ui/Choices.h"

#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Scroll.h"

namespace game {
namespace {

// Calls `visit` with each widget of one class and its name, which tells those of one name apart. The rows of lists belong
// to what they show.
template <class T, class Visit>
void Each(const Node* layout, Visit visit) {
  std::map<std::string, int> seen;
  layout->Walk([&](const Node& node) {
    if (T* widget = node.Get<T>()) visit(Concat(node.Name(), ' ', seen[node.Name()]++), *widget);
    return !node.Get<ListView>();
  });
}

template <class T, class Values, class Choose>
void Give(const Node* layout, const Values& values, Choose choose) {
  Each<T>(layout, [&](const std::string& name, T& widget) {
    if (auto found = values.find(name); found != values.end()) choose(widget, found->second);
  });
}

// The share of the way from the start of a list; one that lies scrolls the other way.
float PlaceOf(const ScrollView& list) { return list.vertical ? 1 - list.Position().y : list.Position().x; }

}  // namespace

void Choices::Note(Node* layout) {
  Each<ToggleGroup>(layout,
                    [&](const std::string& name, ToggleGroup& tabs) { tabs_[name] = tabs.Selected(); });
  Each<ScrollView>(layout, [&](const std::string& name, ScrollView& list) { places_[name] = PlaceOf(list); });
  Each<Slider>(layout, [&](const std::string& name, Slider& slider) {
    if (slider.knob) amounts_[name] = slider.Value();  // else it only shows something
  });
  Each<InputField>(layout, [&](const std::string& name, InputField& input) { texts_[name] = input.Value(); });
}

void Choices::Restore(Node* layout) const {
  Give<ToggleGroup>(layout, tabs_, [](ToggleGroup& tabs, int chosen) {
    if (tabs.Selected() != chosen) tabs.Select(chosen);
  });
  Give<Slider>(layout, amounts_, [](Slider& slider, float value) { slider.SetValue(value); });
  Give<InputField>(layout, texts_, [](InputField& input, const std::string& text) { input.SetValue(text); });
  RebuildLayout(layout);
  Give<ScrollView>(layout, places_, [](ScrollView& list, float place) {
    if (place > 0) list.SetPosition(list.vertical ? Vec2{0, 1 - place} : Vec2{place, 0});
  });
}

}  // namespace game
