#include "framework/util/ValueBytes.h"

#include <cstring>

#include "engine/core/Error.h"
#include "engine/object/ValueList.h"

// A letter for the kind, then the content. Numbers have 8 bytes, texts their length before them, lists and
// tables the number of their items. The length and the counts are 32-bit numbers; all numbers have their
// lowest byte first.
namespace halcyon {
namespace {

constexpr int kMostLevels = 1000;

enum Tag : char {
    False = 'f',
    True = 't',
    Integer = 'i',
    Decimal = 'd',
    Text = 's',
    Items = 'l',      ///< a script's table, counted from 1
    GameItems = 'g',  ///< one of our lists
    Fields = 'm',     ///< key and value by turns
};

class Writer {
public:
    explicit Writer(ScriptStack& stack) : m_Stack(stack) {}

    void Write(int index, int level) {
        if (level > kMostLevels) throw Error("The value is nested too deeply, or contains itself");
        switch (m_Stack.KindOf(index)) {
            case ArgumentKind::Bool:
                return Put(m_Stack.ReadBool(index) ? True : False);
            case ArgumentKind::Integer:
                return Put(Integer, m_Stack.ReadInteger(index));
            case ArgumentKind::Decimal:
                return Put(Decimal, m_Stack.ReadNumber(index));
            case ArgumentKind::Text:
                Put(Text);
                return WriteText(m_Stack.ReadText(index));
            case ArgumentKind::Table: {
                const int length = m_Stack.GetListLength(index);
                return length < 0 ? WriteFields(index, level) : WriteItems(Items, index, length, level);
            }
            case ArgumentKind::Object:
                return WriteList(m_Stack.ReadList(index), level);
            default:
                throw Error("Only booleans, numbers, texts, lists and tables of these have a binary form");
        }
    }

    std::string bytes;

private:
    void Put(Tag tag) { bytes += tag; }
    template <class T>
    void Put(Tag tag, T number) {
        Put(tag);
        Append(number);
    }
    template <class T>
    void Append(T number) {
        bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
    }
    void WriteText(std::string_view text) {
        if (text.size() > 0xFFFFFFFF) throw Error("The text is too long");
        Append(std::uint32_t(text.size()));
        bytes += text;
    }

    void WriteItems(Tag tag, int index, int length, int level) {
        const int top = m_Stack.GetCount();
        Put(tag, std::uint32_t(length));
        for (int i = 1; i <= length; ++i) {
            m_Stack.PushItem(index, i);
            Write(top, level + 1);
            m_Stack.Pop();
        }
    }
    void WriteList(const std::vector<Value>& items, int level) {
        const int top = m_Stack.GetCount();
        m_Stack.PushNewTable(int(items.size()), 0);
        for (std::size_t i = 0; i < items.size(); ++i) {
            m_Stack.PushValue(items[i]);
            m_Stack.SetItem(std::int64_t(i + 1));
        }
        WriteItems(GameItems, top, int(items.size()), level);
        m_Stack.Pop();
    }

    void WriteFields(int index, int level) {
        const int top = m_Stack.GetCount();
        const std::size_t countPlace = bytes.size() + 1;
        std::uint32_t count = 0;
        Put(Fields, count);
        m_Stack.PushNothing();
        for (; m_Stack.PushNext(index); ++count) {
            if (m_Stack.KindOf(top) != ArgumentKind::Text) throw Error("A table has keys that are no texts");
            WriteText(m_Stack.ReadText(top));
            Write(top + 1, level + 1);
            m_Stack.Pop();
        }
        std::memcpy(&bytes[countPlace], &count, sizeof count);
    }

    ScriptStack& m_Stack;
};

class Reader {
public:
    Reader(ScriptStack& stack, std::string_view bytes) : m_Stack(stack), m_Rest(bytes) {}

    void ReadAll() {
        Read(0);
        if (!m_Rest.empty()) Refuse();
    }

private:
    [[noreturn]] static void Refuse() { throw Error("The bytes are not the binary form of a value"); }

    std::string_view Take(std::size_t size) {
        if (size > m_Rest.size()) Refuse();
        const std::string_view taken = m_Rest.substr(0, size);
        m_Rest.remove_prefix(size);
        return taken;
    }
    template <class T>
    T TakeNumber() {
        T number;
        std::memcpy(&number, Take(sizeof number).data(), sizeof number);
        return number;
    }
    std::string_view TakeText() { return Take(TakeNumber<std::uint32_t>()); }
    /// Of things that have `leastSize` bytes each, so that a wrong number cannot make us reserve memory.
    int TakeCount(std::size_t leastSize) {
        const auto count = TakeNumber<std::uint32_t>();
        if (count > m_Rest.size() / leastSize) Refuse();
        return int(count);
    }

    void Read(int level) {
        if (level > kMostLevels) Refuse();
        switch (const char tag = Take(1)[0]) {
            case False:
            case True:
                return m_Stack.PushBool(tag == True);
            case Integer:
                return m_Stack.PushInteger(TakeNumber<std::int64_t>());
            case Decimal:
                return m_Stack.PushNumber(TakeNumber<double>());
            case Text:
                return m_Stack.PushText(TakeText());
            case Items:
                return ReadItems(level);
            case GameItems: {
                const int top = m_Stack.GetCount();
                ReadItems(level);
                auto list = Make<ValueList>(m_Stack.ReadList(top));
                m_Stack.Pop();
                return m_Stack.PushObject(list.Get());
            }
            case Fields: {
                const int count = TakeCount(sizeof(std::uint32_t) + 1);
                m_Stack.PushNewTable(0, count);
                for (int i = 0; i < count; ++i) {
                    const std::string_view name = TakeText();
                    Read(level + 1);
                    m_Stack.SetField(name);
                }
                return;
            }
            default:
                Refuse();
        }
    }
    void ReadItems(int level) {
        const int count = TakeCount(1);
        m_Stack.PushNewTable(count, 0);
        for (int i = 1; i <= count; ++i) {
            Read(level + 1);
            m_Stack.SetItem(i);
        }
    }

    ScriptStack& m_Stack;
    std::string_view m_Rest;
};

}  // namespace

std::string ToValueBytes(ScriptStack& stack, int index) {
    Writer writer(stack);
    writer.Write(index, 0);
    return std::move(writer.bytes);
}

void PushValueBytes(ScriptStack& stack, std::string_view bytes) {
    Reader(stack, bytes).ReadAll();
}

}  // namespace halcyon
