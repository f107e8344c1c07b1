/*
 * Parses structure definitions in a single pass and fills two results at once: the map of fields
 * for lookups by name, and the binary definitions. The parser takes words through next() and looks
 * ahead with peek(), both of which move the shared position and line number. Structures may be
 * used before they are defined, so references are only collected on the way and checked at the
 * end.
 */
#include "schema.h"

#include <cctype>
#include <cstdlib>
#include <set>
#include <stdexcept>

namespace pack {

namespace {

enum Kind : char { String = 11, Struct = 12, Map = 13, Set = 14, List = 15 };
// Combined with the kind in one byte, so it has to stay clear of the bits that the kinds use.
constexpr int binaryFlag = 0x80;

const std::map<std::string, int> simpleKinds = {{"bool", 2}, {"byte", 3}, {"i8", 3},  {"double", 4}, {"i16", 6},
                                                {"i32", 8},  {"i64", 10}, {"string", String}};

struct Type {
  int kind = 0;
  bool binary = false;
  std::string structure = {};  // the name of the structure, or of those in the container
  // A value kind of 0 means that the type is no container. The key kind stays 0 except for maps.
  int keyKind = 0, valueKind = 0;
};

class Reader {
 public:
  Reader(const std::string& text, Schema& schema) : text_(text), schema_(schema) {}

  void read() {
    Bytes& out = schema_.definitions = "#$&*";
    while (!peek().empty()) {
      expect("struct");
      const std::string structure = next();
      appendName(out, structure);
      expect("{");
      Fields& fields = schema_.structures[structure] = {};
      ids_.clear();
      while (peek() != "}") field(fields);
      expect("}");
      // The number 0 ends a structure, which is why no field may have it.
      appendNumber(out, 0, 2);
    }
    out += '\0';
    // By now line_ is at the end of the text, so it is set back to the first reference for the
    // message.
    for (auto& [name, line] : wanted_)
      if (!schema_.structures.contains(name)) line_ = line, fail("unknown type " + name);
  }

 private:
  void field(Fields& fields) {
    const std::string digits = next();
    // Longer numbers count as 0 and are refused below, so std::atoi can't overflow. Words that
    // don't start with digits give 0, too.
    const int id = digits.size() < 6 ? std::atoi(digits.c_str()) : 0;
    if (id < 1 || id > 32767) fail("expected \"}\" or a field number from 1 to 32767");
    expect(":");
    if (peek() == "required" || peek() == "optional") next();
    // Looked up before type() takes the whole type, so "list<Note>" is recorded as "list".
    const std::string typeName = peek();
    const Type type = this->type();
    const std::string name = next();
    if (!ids_.insert(id).second) fail("field " + std::to_string(id) + " is already defined");
    if (!fields.emplace(name, Field{id, typeName}).second) fail("field " + name + " is already defined");
    if (peek() == "," || peek() == ";") next();

    // As an example, "3: list<Note> Notes" appends 3, 15, the name Notes, 1, the name Note, 1, 0
    // and 12.
    Bytes& out = schema_.definitions;
    appendNumber(out, id, 2);
    out += char(type.kind | (type.binary ? binaryFlag : 0));
    appendName(out, name);
    out += char(!type.structure.empty());
    if (!type.structure.empty()) appendName(out, type.structure);
    out += char(type.valueKind != 0);
    if (type.valueKind) out += {char(type.keyKind), char(type.valueKind)};
  }

  Type type() {
    const std::string name = next();
    if (auto simple = simpleKinds.find(name); simple != simpleKinds.end()) return {.kind = simple->second};
    if (name == "binary") return {.kind = String, .binary = true};
    if (name != "list" && name != "set" && name != "map") {
      wanted_.emplace(name, line_);
      return {.kind = Struct, .structure = name};
    }

    Type result{.kind = name == "map" ? Map : name == "set" ? Set : List};
    expect("<");
    if (name == "map") {
      result.keyKind = type().kind;
      expect(",");
    }
    const Type value = type();
    expect(">");
    result.valueKind = value.kind;
    result.structure = value.structure;
    // The container carries the flag for its values: list<binary> is written with the kind 15 |
    // 128 = 143. The check of the kind keeps an inner container from passing its flag further out.
    result.binary = value.kind == String && value.binary;
    return result;
  }

  /// Returns the next word or sign without taking it; empty at the end.
  std::string peek() {
    // The line has to be restored with the position, or line breaks before the word would be
    // counted twice.
    const std::size_t here = at_;
    const int line = line_;
    std::string word = next();
    at_ = here;
    line_ = line;
    return word;
  }
  std::string next() {
    skip();
    if (at_ == text_.size()) return {};
    const std::size_t begin = at_++;
    if (isWord(text_[begin]))
      while (at_ < text_.size() && isWord(text_[at_])) ++at_;
    return text_.substr(begin, at_ - begin);
  }
  void skip() {
    for (; at_ < text_.size(); ++at_) {
      // Stops on the line break, not behind it, so that the code below still counts the line. A
      // comment at the very end has no line break, and std::min then turns npos into the end of
      // the text.
      if (text_.compare(at_, 2, "//") == 0 || text_[at_] == '#')
        at_ = std::min(text_.find('\n', at_), text_.size());
      if (at_ == text_.size() || !std::isspace(text_[at_])) return;
      line_ += text_[at_] == '\n';
    }
  }
  static bool isWord(char c) { return std::isalnum(c) || c == '_'; }

  void expect(const std::string& word) {
    if (const std::string found = next(); found != word)
      fail("expected \"" + word + "\", found " + (found.empty() ? "the end of the file" : "\"" + found + "\""));
  }
  [[noreturn]] void fail(const std::string& why) { throw std::runtime_error("line " + std::to_string(line_) + ": " + why); }

  const std::string& text_;
  Schema& schema_;
  std::size_t at_ = 0;
  int line_ = 1;
  std::set<int> ids_;                  // the numbers of the current structure's fields
  std::map<std::string, int> wanted_;  // structures that fields refer to, with the line of the first reference
};

}  // namespace

Schema::Schema(const std::string& text) { Reader(text, *this).read(); }

const Fields& Schema::fieldsOf(const std::string& structure) const {
  const auto found = structures.find(structure);
  if (found == structures.end()) throw std::runtime_error("the schema has no " + structure);
  return found->second;
}

}  // namespace pack
