/*
 * Walks through the pieces that the creation of a role offers to each sex, read from the packed
 * tables, and checks each row for sex and guide mark. The look a player starts with must consist
 * of pieces that are offered too.
 */
#include "client/wardrobe/CreatRole.h"

#include <gtest/gtest.h>

#include "client/config/CsvCatalog.h"
#include "client/core/StaticConstants.h"
#include "client/figures/SpineUtils.h"

namespace game {
namespace {

// What the server would refuse must not be offered: pieces of the other sex, or such that cost something.
TEST(CreatRole, OffersWhatEverybodyMayWear) {
  static const CSVParser::Source tables = TablesIn(kPackedTables);
  // The source has to be set first, since the two managers read their tables through it.
  CSVParser::SetSource(tables);
  dressconfigManager::inst()->InitCSVConfig();
  CharacterModelConfigManager::inst()->InitCSVConfig();
  CreatRoleProxy* proxy = CreatRoleProxy::inst();
  proxy->Init();
  for (EGender sex : {EGender::Male, EGender::Female}) {
    RoleDress look = proxy->DefaultLook(sex);
    for (int type : StaticConstants::roleCreatIndex) {
      auto pieces = proxy->GetCurSexTypeSubDatas(FacadeType(type), sex);
      EXPECT_GT(pieces.size(), 2u) << type;
      bool isWorn = false;
      for (auto& shown : pieces) {
        const dressconfig& piece = *shown->config;
        // A gender of 0 fits both sexes.
        EXPECT_TRUE(piece.gender == 0 || piece.gender == int(sex)) << piece.id;
        EXPECT_EQ(piece.guide, 1) << piece.id;
        // FieldOf points into the look at the field of this part, so one match among the offered
        // pieces is enough.
        isWorn |= piece.id == *SpineUtils::FieldOf(look, type);
      }
      EXPECT_TRUE(isWorn) << "part " << type << " begins with something that is not offered";
      EXPECT_TRUE(proxy->RandomGetTypeData(FacadeType(type), sex));
    }
    EXPECT_GT(look.upper, 0) << "dressed";
  }
}

}  // namespace
}  // namespace game
