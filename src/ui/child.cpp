#include "child.h"

#include "engine/scene/parse.h"

#include <fmt/format.h>

std::vector<std::string> HasChildren::missingChildren() const
{
    std::vector<std::string> missing;
    for (const ChildBase* c : children_)
        if (c->needed_ && !c->found()) missing.push_back(fmt::format("{} ({})", c->path(), engine::readableName(c->kind())));
    return missing;
}

ChildBase::ChildBase(HasChildren* owner, const char* path, bool needed) : owner_(owner), path_(path), needed_(needed)
{
    owner_->children_.push_back(this);
}

ChildBase::ChildBase(const ChildBase& above, const char* path, bool needed) : ChildBase(above.owner_, path, needed) { above_ = &above; }

engine::Node& ChildBase::start() const { return dynamic_cast<engine::Component&>(*owner_).node(); }

engine::Node* ChildBase::place() const
{
    const engine::Node* from = above_ ? above_->place() : &start();
    if (!from) return nullptr;
    for (const std::string& name : engine::split(path_, '|'))
        if (engine::Node* found = from->find(name)) return found;
    return nullptr;
}

std::string ChildBase::path() const { return above_ ? above_->path() + "/" + path_ : path_; }

void ChildBase::fail() const
{
    throw std::runtime_error(fmt::format("{} has no {} at \"{}\"", start().path(), engine::readableName(kind()), path()));
}
