#include "engine/scene_file.h"

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>

#include <map>
#include <set>

#include "engine/engine.h"

namespace dance {

namespace {

using Json = rapidjson::Value;

std::string_view text(const Json& v) { return {v.GetString(), v.GetStringLength()}; }

using Document = std::shared_ptr<const rapidjson::Document>;

/// Null, with a line in the log, when the text isn't valid JSON or has no `wanted` entry at the top.
Document parse(const std::string& file, std::string_view text, const char* wanted = "objects") {
  const auto document = std::make_shared<rapidjson::Document>();
  document->Parse<rapidjson::kParseIterativeFlag>(text.data(), text.size());
  if (!document->HasParseError() && document->IsObject() && document->HasMember(wanted)) return document;
  if (document->HasParseError()) {
    const auto before = text.substr(0, document->GetErrorOffset());
    engine_log::error(file + ", line " + std::to_string(std::ranges::count(before, '\n') + 1) + ": " +
                      rapidjson::GetParseError_En(document->GetParseError()));
  } else {
    engine_log::error(file + ": there is no \"" + wanted + "\"");
  }
  return nullptr;
}

/// Counts how deeply the current place in a file is nested, and is false when that is too deep. Our own scenes never are,
/// but a broken or hostile one must not use up the stack.
class Level {
 public:
  explicit Level(int& count) : count_(++count) {}
  ~Level() { --count_; }
  explicit operator bool() const { return count_ <= 100; }

 private:
  int& count_;
};

class SceneBuilder {
 public:
  SceneBuilder(std::string file, const AssetSource& assets) : assets_(assets), open_{std::move(file)} {}

  void objects(const Json& list, SceneObject* parent) {
    if (!list.IsArray()) return complain(&list, parent, "a list of objects was expected");
    for (auto& each : list.GetArray()) object(each, parent);
  }

  /// References may point anywhere, so fields are set once all objects exist.
  void setFields() {
    for (std::size_t i = 0; i < waiting_.size(); ++i)
      if (auto [component, json, file] = waiting_[i]; component) {
        open_.back() = std::move(file);
        fields(*component, *json, &component->owner());
      }
  }

  /// Makes a record. Null when there is no such class.
  Shared<Object> record(const Json& json, const SceneObject* where = nullptr) {
    const ClassInfo* info = classOfEntry(json, where);
    if (!info || info->sceneOwned) return nullptr;
    const Shared<Object> made = info->create(*info);
    fields(*made, json, where);
    return made;
  }

 private:
  /// Logs a problem only once for each line of a file, as many objects may come from the same template.
  void complain(const void* line, const SceneObject* object, const std::string& reason) {
    if (!told_.emplace(line, reason).second) return;
    engine_log::error(open_.back() + (object ? ", " + object->path() : std::string()) + ": " + reason);
  }

  void object(const Json& json, SceneObject* parent) {
    if (!json.IsObject()) return complain(&json, parent, "an object was expected");
    const auto name = json.FindMember("name");
    auto& made = SceneObject::create(
        name != json.MemberEnd() && name->value.IsString() ? std::string(text(name->value)) : "Object", parent);
    if (parent) made.set_layer(parent->get_layer());
    if (open_.size() > 1 && ++fromTemplates_ == mostFromTemplates)
      complain(&json, &made, open_.front() + " can have " + std::to_string(mostFromTemplates) +
                                 " objects from templates: later templates are left out");
    lay(made, json);
  }

  /// Applies the entry's lines to an object, after those of its template if it has one.
  void lay(SceneObject& object, const Json& json) {
    const Level level(levels_);
    if (!level) {
      if (open_.size() > 1) fromTemplates_ = mostFromTemplates;  // no more templates: others may go too deep as well
      return complain(&json, &object, "objects and templates go too deep");
    }
    if (const auto base = json.FindMember("template"); base != json.MemberEnd()) fromTemplate(object, base->value);
    auto& transform = *object.get_transform();
    std::vector<Component*> given = object.components();
    for (auto& line : json.GetObject()) {
      const auto key = text(line.name);
      const Json& value = line.value;
      if ((key == "name" && value.IsString()) || key == "template") {
      } else if (key == "active" && value.IsBool()) {
        object.SetActive(value.GetBool());
      } else if (key == "layer" && value.IsInt()) {
        object.set_layer(value.GetInt());
      } else if (glm::vec3 v; key == "position" && vector(value, v)) {
        transform.set_localPosition(v);
      } else if (key == "rotation" && vector(value, v)) {
        transform.set_localEulerAngles(v);
      } else if (key == "scale" && vector(value, v)) {
        transform.set_localScale(v);
      } else if (key == "components" && value.IsArray()) {
        for (auto& each : value.GetArray()) component(object, each, given);
      } else if (key == "children") {
        objects(value, &object);
      } else {
        complain(&line, &object, "can not read \"" + std::string(key) + "\"");
      }
    }
  }

  static bool vector(const Json& json, glm::vec3& out) {
    if (!json.IsArray() || json.Size() != 3) return false;
    for (rapidjson::SizeType i = 0; i < 3; ++i) {
      if (!json[i].IsNumber()) return false;
      out[int(i)] = json[i].GetFloat();
    }
    return true;
  }

  void fromTemplate(SceneObject& object, const Json& json) {
    const std::string name(json.IsString() ? text(json) : "");
    if (std::ranges::find(open_, name) != open_.end())
      return complain(&json, &object, "the template " + name + " contains itself");
    if (fromTemplates_ >= mostFromTemplates) return;
    auto& document = templates_[name];
    if (!document) {
      const auto bytes = assets_ ? assets_(name) : std::nullopt;
      if (!bytes) return complain(&json, &object, "there is no template " + name);
      document = parse(name, asText(*bytes));
      if (!document) return;
    }
    const Json& objects = (*document)["objects"];
    if (!objects.IsArray() || objects.Empty() || !objects[0].IsObject()) return complain(&json, &object, name + " is no template");
    open_.push_back(name);
    lay(object, objects[0]);
    open_.pop_back();
  }

  const ClassInfo* classOfEntry(const Json& json, const SceneObject* where) {
    const auto name = json.IsObject() ? json.FindMember("class") : Json::ConstMemberIterator();
    if (!json.IsObject() || name == json.MemberEnd() || !name->value.IsString()) {
      complain(&json, where, "a class was expected");
      return nullptr;
    }
    auto* info = ClassRegistry::find(text(name->value));
    if (!info || !info->create) {
      complain(&json, where, "there is no class " + std::string(text(name->value)));
      return nullptr;
    }
    return info;
  }

  /// Adds a component. If the object already has it from its template, it is only changed.
  void component(SceneObject& object, const Json& json, std::vector<Component*>& given) {
    const ClassInfo* info = classOfEntry(json, &object);
    if (!info) return;
    if (!info->is(classOf<Component>())) return complain(&json, &object, std::string(info->name) + " is no component");
    const auto own = std::find_if(given.begin(), given.end(), [&](Component* c) { return &c->classInfo() == info; });
    try {
      waiting_.emplace_back(own == given.end() ? object.add(*info) : *own, &json, open_.back());
    } catch (const std::exception& failure) {  // from a constructor that a script has replaced
      complain(&json, &object, std::string(info->name) + ": " + failure.what());
    }
    if (own != given.end()) given.erase(own);
  }

  void fields(Object& target, const Json& json, const SceneObject* where) {
    lua_State* L = vm::open();
    for (auto& line : json.GetObject()) {
      const auto key = text(line.name);
      if (key == "class") continue;
      const auto failed = [&](const std::string& reason) {
        complain(&line, where, std::string(target.classInfo().name) + "." + std::string(key) + ": " + reason);
      };
      const Member* member = target.classInfo().find(key, Member::Value);
      if (!member || !member->set || member->isStatic) {
        failed("there is no such field");
        continue;
      }
      const int handler = lua_gettop(L) + 1;
      try {
        lua_pushcfunction(L, vm::onError);
        vm::pushFunction(L, *member, member->set);
        vm::pushObject(L, &target);
        pushValue(L, line.value, where);
        if (member->check) member->check(L, lua_gettop(L));
        vm::call(L, 2, 0, handler);
      } catch (const std::exception& failure) {
        failed(failure.what());
      }
      lua_settop(L, handler - 1);
    }
  }

  void pushValue(lua_State* L, const Json& json, const SceneObject* where) {
    const Level level(levels_);
    if (!level) throw std::runtime_error("its value goes too deep");
    luaL_checkstack(L, 8, nullptr);
    switch (json.GetType()) {
      case rapidjson::kFalseType:
      case rapidjson::kTrueType: return lua_pushboolean(L, json.GetBool());
      case rapidjson::kNumberType:
        return json.IsInt64() ? lua_pushinteger(L, json.GetInt64()) : lua_pushnumber(L, json.GetDouble());
      case rapidjson::kNullType: return lua_pushnil(L);
      case rapidjson::kStringType: {
        const auto value = text(json);
        if (!value.starts_with('@')) return push(L, value);
        if (value.starts_with("@@")) return push(L, value.substr(1));
        return refer(L, value.substr(1));
      }
      case rapidjson::kArrayType: return pushList(L, json, where);
      case rapidjson::kObjectType:
        if (json.HasMember("class")) return vm::pushObject(L, record(json, where).get());
        lua_newtable(L);
        for (auto& line : json.GetObject()) {
          push(L, text(line.name));
          pushValue(L, line.value, where);
          lua_rawset(L, -3);
        }
    }
  }

  void pushList(lua_State* L, const Json& json, const SceneObject* where) {
    lua_createtable(L, int(json.Size()), 0);
    lua_Integer count = 0;
    for (auto& each : json.GetArray()) {
      pushValue(L, each, where);
      if (lua_isnil(L, -1) && !each.IsNull())
        lua_pop(L, 1);  // a record that could not be made
      else
        lua_rawseti(L, -2, ++count);
    }
    if (lua_Integer(lua_rawlen(L, -1)) == count) return;
    lua_createtable(L, 0, 1);
    lua_pushinteger(L, count);
    lua_setfield(L, -2, listLength);
    lua_setmetatable(L, -2);
  }

  /// Pushes what "/Path/To/Object", "/Path/To/Object:Class" or the name of a file refers to.
  void refer(lua_State* L, std::string_view to) {
    if (!to.starts_with('/')) {
      auto& asset = loaded_[std::string(to)];
      if (!asset) asset = loadAsset(std::string(to), assets_);
      return vm::pushObject(L, asset.get());
    }
    const auto colon = std::min(to.rfind(':'), to.size());
    SceneObject* object = anywhere(to.substr(0, colon));
    if (!object) throw std::runtime_error("there is no object " + std::string(to.substr(0, colon)));
    if (colon == to.size()) return vm::pushObject(L, object);
    const ClassInfo* info = ClassRegistry::find(to.substr(colon + 1));
    Component* component = info ? object->component(*info) : nullptr;
    if (!component) throw std::runtime_error("there is no " + std::string(to));
    vm::pushObject(L, component);
  }
  /// Finds the newest object at the path, active or not: an older one may belong to the scene that is being left.
  static SceneObject* anywhere(std::string_view path) {
    path.remove_prefix(1);
    const auto slash = std::min(path.find('/'), path.size());
    const auto& roots = Engine::roots();
    for (auto top = roots.rbegin(); top != roots.rend(); ++top)
      if ((*top)->get_name() == path.substr(0, slash))
        if (auto* found = slash == path.size() ? *top : (*top)->child(path.substr(slash + 1))) return found;
    return nullptr;
  }

  const AssetSource& assets_;
  int levels_ = 0;
  /// Components that get their fields at the end: each with its entry, and the file that the entry is from.
  std::vector<std::tuple<Handle<Component>, const Json*, std::string>> waiting_;
  std::map<std::string, Document> templates_;
  std::vector<std::string> open_;  // the scene, and the templates that the current object is in
  /// A limit: templates that each use the next one twice double the number of objects with every level.
  static constexpr int mostFromTemplates = 100'000;
  int fromTemplates_ = 0;
  std::set<std::pair<const void*, std::string>> told_;
  std::map<std::string, Shared<Object>> loaded_;
};

std::map<int, AssetSource>& sources() {
  static auto& all = *new std::map<int, AssetSource>;  // never destroyed: bundles still remove themselves at the end
  return all;
}

/// Finds the newest source that has the file, and the file's bytes.
std::optional<std::pair<AssetSource, Bytes>> findFile(const std::string& name) {
  for (auto source = sources().rbegin(); source != sources().rend(); ++source)
    if (auto bytes = source->second(name)) return std::pair(source->second, std::move(*bytes));
  return std::nullopt;
}

void build(const std::string& file, const rapidjson::Document& document, const AssetSource& assets, SceneObject* parent) {
  const Engine::Building all;
  SceneBuilder builder(file, assets);
  builder.objects(document["objects"], parent);
  builder.setFields();
}

}  // namespace

bool buildScene(const std::string& file, std::string_view text, const AssetSource& assets, SceneObject* parent) {
  const auto document = parse(file, text);
  if (document) build(file, *document, assets, parent);
  return document != nullptr;
}

Shared<Object> loadRecord(const std::string& file, std::string_view text) {
  const auto document = parse(file, text, "class");
  if (!document) return nullptr;
  const AssetSource assets = [](const std::string& name) -> std::optional<Bytes> {
    auto found = findFile(name);
    return found ? std::optional(std::move(found->second)) : std::nullopt;
  };
  return SceneBuilder(file, assets).record(*document);
}

int addAssetSource(AssetSource source) {
  static int last = 0;
  sources()[++last] = std::move(source);
  return last;
}
void removeAssetSource(int number) { sources().erase(number); }

/// Clips and other records that have a file of their own.
static const AssetLoader records{".record",
                                 [](const std::string& name, Bytes bytes) { return loadRecord(name, asText(bytes)); }};

bool loadScene(const std::string& name) {
  auto found = findFile(name + ".json");
  if (!found) {
    engine_log::error("there is no scene " + name);
    return false;
  }
  // Read first: when the file is broken, the current scene stays.
  const auto document = parse(name, asText(found->second));
  if (document) Engine::changeScene([name, document, assets = found->first] { build(name, *document, assets, nullptr); });
  return document != nullptr;
}

SceneObject* loadTemplate(const std::string& name, SceneObject* parent) {
  const auto found = findFile(name + ".json");
  if (!found) return nullptr;
  auto& list = parent ? parent->children() : Engine::roots();
  const std::size_t before = list.size();
  buildScene(name, asText(found->second), found->first, parent);
  return list.size() > before ? list[before] : nullptr;
}

}  // namespace dance
