// Reads the file that describes a phone.
#include <filesystem>

#include "engine/log.h"
#include "foundation/text/json_data.h"
#include "foundation/text/text_file.h"
#include "platform/android_host.h"

namespace dance::android_host {

namespace {

// A JSON string gives its plain text, without the quotes that JsonData::write would put around it.
std::string textOf(const Any& json) { return json.exactly<std::string>() ? json.toText() : JsonData::write(json); }
/// Calls return plain values: an object or a list becomes its JSON text.
Any answerOf(const Any& json) { return json.object() ? Any(textOf(json)) : json; }

/// What one method of the file does.
struct Described {
  struct Message {
    std::string object, method, text;
  };
  std::string javaClass;
  Any answer;
  std::map<std::string, Any, std::less<>> answers;
  std::string object, settled;
  std::optional<Message> message;

  Described(std::string javaClass, const Any& json, const std::filesystem::path& folder) : javaClass(std::move(javaClass)) {
    auto* parts = json.object<JsonData>();
    if (!parts) answer = answerOf(json);
    // A known name with a value of the wrong type matches no branch either, so {"settles": 1} ends
    // in the exception below.
    for (auto& [name, value] : parts ? parts->items : JsonData::Members()) {
      auto* inner = value.object<JsonData>();
      if (name == "answer")
        answer = answerOf(value);
      else if (name == "file" && value.exactly<std::string>())
        answer = std::string(folder / textOf(value));
      else if (name == "answers" && inner)
        for (auto& [argument, given] : inner->items) answers[argument] = answerOf(given);
      else if (name == "object" && value.exactly<std::string>())
        object = textOf(value);
      else if (name == "settles" && value.exactly<std::string>())
        settled = textOf(value);
      else if (name == "message" && inner)
        message = Message{textOf(inner->at("to")), textOf(inner->at("name")),
                          inner->find("text") ? textOf(*inner->find("text")) : ""};
      else
        throw std::invalid_argument("\"" + name + "\": " + JsonData::write(value) + " is nothing that a method can do");
    }
  }

  Any operator()(const AnyList& arguments) const {
    if (message) post(message->object, message->method, message->text);
    // With an object the call ends here, after its message: answer, answers and settles have no
    // effect then.
    if (!object.empty()) return make<JavaObject>(object);
    const auto own = arguments.empty() ? answers.end() : answers.find(arguments[0].toText());
    const Any& given = own == answers.end() ? answer : own->second;
    // Looked up with each call, so the settled method may stand later in the file. One that a C++
    // function provides isn't a Described and stays as it is. Example:
    // requestUserAuthorization("Webcam") gives true, and from then on
    // hasUserAuthorization("Webcam") gives true in place of its listed false.
    if (auto* other = settled.empty() ? nullptr : classes()[javaClass][settled].target<Described>())
      other->answers[arguments.at(0).toText()] = given;
    return given;
  }
};

}  // namespace

void read(const std::string& file) {
  // Wraps the whole file, then each class, then each method, so a fault ends only the innermost
  // work and the loops around it go on.
  const auto tellFaults = [&](const std::string& where, const auto& work) {
    try {
      work();
    } catch (const std::exception& fault) {
      engine_log::error(file + ": " + where + fault.what());
    }
  };
  // Returns a copy of the members. The loops below need that, as the parsed JSON they come from is
  // a temporary.
  const auto membersOf = [](const Any& json, const char* fault) {
    if (auto* object = json.object<JsonData>()) return object->items;
    throw std::invalid_argument(fault);
  };
  tellFaults("", [&] {
    for (auto& [javaClass, methods] : membersOf(JsonData::read(readText(file)), "there are no classes"))
      tellFaults(javaClass + ": ", [&] {
        for (auto& [method, what] : membersOf(methods, "there are no methods"))
          tellFaults(javaClass + "." + method + ": ", [&] {
            // The description is built before the table is touched, so a faulty one leaves an
            // earlier method of that name in place.
            classes()[javaClass][method] = Described(javaClass, what, std::filesystem::absolute(file).parent_path());
          });
      });
  });
}

}  // namespace dance::android_host
