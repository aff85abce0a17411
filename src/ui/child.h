#pragma once
// The objects of a layout that a component works with: each has its path and its kind once, where it is declared.
//
//     class ui_exitGame : public View<ui_exitGame, View_Id::ui_exitGame> {
//         Child<Node> m_root{this, "Canvas/Panel/bg"};
//         Child<Button> continue_{m_root, "btn_continue"};
//
// They are looked up when they are first used, and again when what was there is gone. "a|b": what is there by one of these paths.
#include "engine/scene/node.h"

#include <vector>

class ChildBase;

// Whoever has such children derives from it beside Component.
class HasChildren {
public:
    HasChildren() = default;
    HasChildren(const HasChildren&) = delete;
    virtual ~HasChildren() = default;
    [[nodiscard]] std::vector<std::string> missingChildren() const; // what its layout lacks, each with path and kind

private:
    friend class ChildBase;
    std::vector<const ChildBase*> children_;
};

enum MayMiss { mayMiss }; // for what only some layouts have

class ChildBase {
public:
    [[nodiscard]] engine::Node* place() const; // none when there is nothing at the path
    [[nodiscard]] std::string path() const;    // from the component's object

protected:
    ChildBase(HasChildren* owner, const char* path, bool needed);
    ChildBase(const ChildBase& above, const char* path, bool needed);
    ChildBase(const ChildBase&) = delete;
    ~ChildBase() = default;
    [[noreturn]] void fail() const;

private:
    friend class HasChildren;
    [[nodiscard]] virtual bool found() const = 0;
    [[nodiscard]] virtual const std::type_info& kind() const = 0;
    [[nodiscard]] engine::Node& start() const;

    HasChildren* owner_;
    const ChildBase* above_ = nullptr;
    const char* path_;
    bool needed_;
};

template<class T> class Child final : public ChildBase {
public:
    Child(HasChildren* owner, const char* path) : ChildBase(owner, path, true) {}
    Child(HasChildren* owner, const char* path, MayMiss) : ChildBase(owner, path, false) {}
    Child(const ChildBase& above, const char* path) : ChildBase(above, path, true) {}
    Child(const ChildBase& above, const char* path, MayMiss) : ChildBase(above, path, false) {}

    [[nodiscard]] T* get() const
    {
        if (!known_.alive()) known_ = look();
        return known_.get();
    }
    T& operator*() const
    {
        if (T* child = get()) return *child;
        fail();
    }
    T* operator->() const { return &**this; }
    explicit operator bool() const { return get() != nullptr; }
    [[nodiscard]] engine::Node& node() const requires(!std::is_same_v<T, engine::Node>) { return (**this).node(); }

private:
    [[nodiscard]] T* look() const
    {
        engine::Node* at = place();
        if constexpr (std::is_same_v<T, engine::Node>)
            return at;
        else
            return at ? at->get<T>() : nullptr;
    }
    bool found() const override { return get() != nullptr; }
    const std::type_info& kind() const override { return typeid(T); }
    mutable engine::Handle<T> known_;
};

// An entry of a list. Its layout has it at the root, and it names what it uses as a view does:
//
//     class TroopCell : public Cell {                              <node name="ui_troopCell" size="292,54"><TroopCell/> ...
//     public:
//         Child<Text> name{this, "txt_name"};
//         Child<Button> button{this, "btn_hire"};
//     };
//     REGISTER_COMPONENT(TroopCell)
//
// BaseUI::fillList makes one for each row.
class Cell : public engine::Component, public HasChildren {};
