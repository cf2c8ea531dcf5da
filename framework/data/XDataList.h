#pragma once

#include "framework/containers/BetterList.h"

namespace halcyon {

/// Items of any kind, in order: what lists and trees show. Nobody is told of changes: bind the list again.
class XDataList : public Counted, public ItemList {
    HALCYON_CLASS(XDataList, Counted)
public:
    virtual int GetSize() const { return m_List->GetSize(); }
    virtual void SetSize(int size) { m_List->SetSize(size); }  ///< new items are nothing
    virtual Value GetItemAt(int index) {
        CheckIndex(index, m_List->GetSize());  // the list itself would give its spare slots
        return m_List->GetAt(index);
    }
    virtual void SetItemAt(int index, const Value& item) {
        CheckIndex(index, m_List->GetSize());
        m_List->SetAt(index, item);
    }
    const Ptr<BetterList>& GetAllItem() const { return m_List; }  ///< the items themselves, no copy
    std::vector<Value> GetItems() override;

    void Add(const Value& item) override { m_List->Add(item); }
    virtual void AddAll(const std::vector<Value>& items);
    virtual void AddAt(int index, const Value& item) { m_List->Insert(index, item); }  ///< else at the end
    void Remove(const Value& item) { m_List->Remove(item); }
    void RemoveAt(int index) { m_List->RemoveAt(index); }
    void Clear() override { m_List->Clear(); }
    int IndexOf(const Value& item) const { return m_List->IndexOf(item); }

private:
    const Ptr<BetterList> m_List = Make<BetterList>();
};

/// What a widget shows. It has a parameter of its own for the events of the widget that shows it as an item,
/// and may be lazy: then its items come from a function, anew each time, and only their number is known.
class XUIDataList : public XDataList {
    HALCYON_CLASS(XUIDataList, XDataList)
public:
    explicit XUIDataList(Value uiParam = {}) : m_UiParam(std::move(uiParam)) {}

    const Value& GetUiParam() const { return m_UiParam; }
    void SetUiParam(const Value& param) { m_UiParam = param; }

    using DataSource = Callback<Value(int index)>;
    bool IsLazy() const { return bool(m_DataSource); }
    /// Nothing: no longer lazy.
    void SetDataSource(DataSource source) {
        m_DataSource = std::move(source);
        ++m_SourceVersion;
    }
    unsigned GetSourceVersion() const { return m_SourceVersion; }  ///< moves on whenever a source is set
    void SetDataSourceSize(int size) { m_LazySize = size; }

    int GetSize() const override { return IsLazy() ? m_LazySize : XDataList::GetSize(); }
    void SetSize(int size) override;
    Value GetItemAt(int index) override {
        return IsLazy() ? m_DataSource(index) : XDataList::GetItemAt(index);
    }
    void Add(const Value& item) override;
    void AddAll(const std::vector<Value>& items) override;
    void Clear() override;  ///< a lazy one stays lazy

private:
    bool Refuses(const char* change) const;  ///< logs it

    Value m_UiParam;
    DataSource m_DataSource;
    int m_LazySize = 0;
    unsigned m_SourceVersion = 0;
};

}  // namespace halcyon
