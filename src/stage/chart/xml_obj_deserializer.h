// Reads and writes one record as an XML document:
//
//   const auto note = XmlObjDeserializer::DeserialObj<ActiveNoteInputData>(stream);
//
// The stream stays open. Any error is thrown as an exception that says what is wrong.
#pragma once
#include "foundation/bytes/streams.h"
#include "stage/chart/typed_xml.h"

namespace dance {

class XmlObjDeserializer : public Object {
  CLASS(XmlObjDeserializer, Object)
 public:
  XmlObjDeserializer() { HOTFIX_NEW(); }

  template <class T>
  static Shared<T> DeserialObj(Stream* stream) {
    REPLACED_((slot<Self, "DeserialObj">), Shared<T>, nullptr, stream);
    auto& from = present(stream);
    const auto record = make<T>();
    const Bytes document = from.Read(int(from.get_Length() - from.get_Position()));
    xml::read(asText(document), rootOf<T>(), {record.get(), &xml::rowsOf<T>()});
    return record;
  }
  template <class T>
  static void SerialObj(Stream* stream, Shared<T> data) {
    REPLACED_((slot<Self, "SerialObj">), void, nullptr, stream, data);
    XmlWriter writer{.document = "\xEF\xBB\xBF", .lineBreak = "\r\n", .indent = 4};
    xml::write(rootOf<T>(), {&present(data.get()), &xml::rowsOf<T>()}, writer);
    present(stream).Write(writer.document);
  }

 private:
  /// Returns the name of the root element: the class name, without the names of the classes around it.
  template <class T>
  static std::string_view rootOf() {
    const std::string_view name = classOf<T>().name;
    return name.substr(name.rfind('.') + 1);
  }
};

}  // namespace dance
