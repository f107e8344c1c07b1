// How the shops, the wardrobe and the storage box sort their things.
#pragma once
#include "engine/binding/enum_info.h"

namespace dance {

ENUM(EFirstCategory, Diamond, DiamondPoint, Gift, Pet, Lovers, VIP, Classic, NotSale, LuckyBox, MAX);
ENUM(ESecondCategory, ALL, NEW, CLOTHING, ACCESSORY, PROP, VIP, PLAYER, PET, AD, MOUNT, MAX);
ENUM(EThirdCategory,
    ALL, Hair, Cosmetics, ClothUp, ClothDown, Shoes, AccessoryHead, AccessoryHand, AccessoryBack, AccessoryArm, AccessoryLeg,
    AccessoryTail, AccessoryOther, ItemConsumables, ItemMaterial, ItemHorn, ItemOther, ItemExperienceCard, Single, Lover,
    CloseFriend, NailEnhancement, ActionAccessories, Tattooing, Pet100 = 100, Pet101, Pet102, Pet103, Pet104, Pet105, Pet106,
    Pet107, Pet108, Pet109, Pet110, Pet111, Pet112, Pet113, Pet114, Pet115, Pet116, Pet117, Pet118, Pet119, Pet120, Pet121,
    Pet122, Pet123, Pet124, Pet125, Pet126, Pet127, Pet128, Pet129, Pet130, Pet131, Pet132, Pet133, Pet134, Pet135, Pet136,
    Pet137, Pet138, Pet139, Pet140, Pet141, Pet142, Pet143, Pet144, Pet145, Pet146, Pet147, Pet148, Pet149, Pet150, MAX);

}  // namespace dance
