/*
 * Enters the generic read and write methods in the class's member list.
 */
#include "stage/chart/xml_obj_deserializer.h"

namespace dance {

MEMBERS(XmlObjDeserializer) { return {GENERIC(DeserialObj), GENERIC(SerialObj), CONSTRUCTOR()}; }

}  // namespace dance
