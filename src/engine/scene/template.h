#pragma once
// Objects made from files. content/layouts/README.md tells how such a file is written.
#include "node.h"

#include <memory>
#include <string>

namespace engine {

// A copy of the template at this resource path, named after its root with "(Clone)" behind. A missing template, an
// unknown class, field or path throws BadResource with file and line.
Node& makeFrom(std::string_view path, Node* parent = nullptr);

class Template {
public:
    [[nodiscard]] static std::shared_ptr<const Template> load(std::string_view path);            // kept until unused
    [[nodiscard]] static std::shared_ptr<const Template> of(std::string name, std::string text); // from a text
    Node& make(Node* parent = nullptr) const;
    // All top objects of a scene file, under their own names.
    void makeScene() const;
    [[nodiscard]] std::vector<std::string> pictures() const; // and animations that its fields name
    ~Template();

private:
    Template();
    struct Data;
    std::unique_ptr<Data> data_;
};

}
