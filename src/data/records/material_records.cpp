// Which textures the materials of an object use, by name. Only scripts use these records.
#include "data/records/structure.h"

namespace dance {

STRUCTURE(MaterialPropertyName, Plain,
    {1, text, "szPropertyName"}, {2, text, "szTextureName"}, {3, text, "TextureAssetName"}, {4, text, "ShaderPropName"});
STRUCTURE(MaterialPropertyList, Plain, {1, text, "szMaterialName"}, {2, list(record<MaterialPropertyName>), "listNames"});
STRUCTURE(MaterialInObject, Plain,
    {1, text, "szObjectName"}, {2, list(record<MaterialPropertyList>), "listMaterialProperty"},
    {3, list(record<MaterialPropertyList>), "MatTexture"});
STRUCTURE(MaterialRefTexture, Plain, {1, list(record<MaterialInObject>), "listObjectMaterial"});

}  // namespace dance
