/*
 * Answers the account requests with JSON, and proves passwords, tokens and file names for other
 * code. The people are shared, so they are read and changed under world.mutex. Passwords are
 * sealed and compared outside the lock, so that other requests needn't wait for that. Registering
 * must therefore look at the name again once it has the lock.
 */
#include "accounts.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <regex>

#include "entrance.h"
#include "lines.h"
#include "passwords.h"

namespace server {

namespace {

constexpr std::size_t mostTokens = 5;  // devices on which a player can stay logged in

/// Writes JSON. `members` takes pairs of a key and a value.
struct Json {
  // The writer keeps a reference to this buffer, so the buffer has to be declared first.
  rapidjson::StringBuffer text;
  rapidjson::Writer<rapidjson::StringBuffer> out{text};

  void value(const std::string& content) { out.String(content.data(), rapidjson::SizeType(content.size())); }
  void value(int content) { out.Int(content); }
  // A string literal would end up here, because C++ prefers turning a pointer into a bool over
  // making a std::string. Callers therefore wrap literals in std::string.
  void value(bool content) { out.Bool(content); }
  void value(const Text& languages) {
    out.StartArray();
    for (auto& text : languages) value(text);
    out.EndArray();
  }
  template <class... Rest>
  void members(const char* key, const auto& content, const Rest&... rest) {
    out.Key(key);
    value(content);
    if constexpr (sizeof...(rest) > 0) members(rest...);
  }
  template <class List, class Each>
  void list(const char* key, const List& all, const Each& each) {
    out.Key(key);
    out.StartArray();
    for (auto& item : all) {
      out.StartObject();
      each(item);
      out.EndObject();
    }
    out.EndArray();
  }
};

template <class... Members>
std::string object(const Members&... members) {
  Json json;
  json.out.StartObject();
  json.members(members...);
  json.out.EndObject();
  return json.text.GetString();
}
std::string refused(Refusal reason) { return object("result", std::string("false"), "reason", int(reason)); }

/// Whether an account has the name. Guests don't count: they give way to an account.
bool isTaken(World& world, const std::string& name) {
  // Reads the world without locking it, so callers must hold the mutex.
  const Person* const person = world.named(name);
  return person && !person->password.empty();
}

/// Whether the text is allowed as an account's name or password. The client's form has the same rule, in
/// src/screens/login/register_acc_event.cpp.
bool fits(const std::string& text) {
  // Capital letters are missing, so "Dancer_1" is refused and "dancer_1" fits.
  constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyz0123456789_";
  return text.size() >= 6 && text.size() <= 20 && text.find_first_not_of(letters) == text.npos;
}

std::string check(World& world, const Fields& fields) {
  const std::string name = fieldOf(fields, "name");
  const std::lock_guard lock(world.mutex);
  return object("valid", std::string(fits(name) && !isTaken(world, name) ? "Y" : "N"));
}

/// A client that got no answer registers again. The account then exists already, and that counts as success.
std::string enrol(World& world, const Fields& fields) {
  const std::string name = fieldOf(fields, "name"), password = fieldOf(fields, "password");
  if (!fits(name) || !fits(password)) return refused(BadAccount);
  if (password != fieldOf(fields, "repassword")) return refused(PasswordsDiffer);
  // isOwner locks the world itself, so it has to be called before the lock is taken here.
  if (isOwner(world, name, password)) return object("result", std::string("true"));
  const std::string sealed = sealedPassword(password);  // slow, so it comes before the lock
  const std::lock_guard lock(world.mutex);
  // Another request may have taken the name while the password was sealed. Whoever still has it
  // after this check is a guest.
  if (isTaken(world, name)) return refused(AccountTaken);
  if (Person* const guest = world.named(name)) giveWay(world, *guest);
  world.add({.name = name, .password = sealed});
  return object("result", std::string("true"));
}

std::string login(World& world, const Fields& fields) {
  const std::string name = fieldOf(fields, "name");
  if (!isOwner(world, name, fieldOf(fields, "password"))) return refused(WrongPassword);
  const std::string token = newToken();
  const std::lock_guard lock(world.mutex);
  Person& who = *world.named(name);
  // The world keeps only the digest; the token itself goes to the client. ownerOf compares
  // digests, too.
  who.tokens.push_back(digestOf(token));
  // New tokens are added at the end, so the first is the oldest: a sixth login ends the session of
  // the earliest one.
  if (who.tokens.size() > mostTokens) who.tokens.erase(who.tokens.begin());
  world.keep(who);
  return object("result", std::string("true"), "token", token, "id", std::to_string(who.id));
}

std::string servers(World& world, const std::string& gameServer) {
  // The text needs a colon, or both parts would be the whole text. The last one counts:
  // "host:9000" gives "host" and "9000".
  const std::size_t colon = gameServer.rfind(':');
  const std::string host = gameServer.substr(0, colon), port = gameServer.substr(colon + 1);
  const std::lock_guard lock(world.mutex);
  Json json;
  json.out.StartObject();
  json.list("servers", zones(), [&](const Zone& zone) {
    json.members("name", zone.name, "domain", host, "type", 0, "group", zone.group);
    json.list("lines", zone.lines, [&](const Line& line) {
      json.members("id", std::to_string(line.id), "name", line.name, "online", playersIn(world, line.id), "room",
                   line.room, "new", line.isNew, "recommended", line.recommended);
    });
    // An array of one element, so that list() can write the single login as a JSON list.
    const bool doors[] = {zone.open};
    json.list("logins", doors, [&](bool open) { json.members("ip", host, "port", port, "open", open); });
  });
  json.out.EndObject();
  return json.text.GetString();
}

}  // namespace

// Other paths give nullopt, whereas a refused request still gets a JSON answer with its reason.
std::optional<std::string> accountService(World& world, const std::string& path, const Fields& fields,
                                          const std::string& gameServer) {
  if (path == "/account/check") return check(world, fields);
  if (path == "/account/register") return enrol(world, fields);
  if (path == "/account/login") return login(world, fields);
  if (path == "/account/servers") return servers(world, gameServer);
  return std::nullopt;
}

bool isOwner(World& world, const std::string& name, const std::string& password) {
  std::unique_lock lock(world.mutex);
  const Person* const account = world.named(name);
  // Copied while the lock is held, since the account may change as soon as it is released. An
  // unknown name takes the same path with an empty text.
  const std::string sealed = account ? account->password : "";
  lock.unlock();
  return isPassword(password, sealed);
}

// Takes no lock, unlike isOwner. The result points into the world, so the caller should hold the
// mutex for as long as it uses it.
Person* ownerOf(World& world, const std::string& token) {
  return world.find([digest = digestOf(token)](const Person& each) { return contains(each.tokens, digest); });
}

std::string provenName(World& world, const std::string& name) {
  // From "12_3_45_song.0f9e.bytes" come the name "12_3_45_song", the owner 45 and the proof
  // "0f9e"; if the proof's digest matches, the result is "12_3_45_song.bytes". At most 18 digits
  // for the ID keep std::stoll within its range.
  static const std::regex form(R"((\d+_\d+_(\d{1,18})_.+)\.([0-9a-f]+)\.bytes)");  // the name, its owner's ID, and the proof
  std::smatch parts;
  if (name.size() > 200 || !std::regex_match(name, parts, form)) return {};
  const std::lock_guard lock(world.mutex);
  const auto owner = world.people.find(std::stoll(parts[2]));
  const bool isProven = owner != world.people.end() && owner->second.proof == digestOf(parts[3]);
  return isProven ? parts.str(1) + ".bytes" : "";
}

}  // namespace server
