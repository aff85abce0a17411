/*
 * Builds the paths of tables, reads the cells that need no template, and reports what does not
 * fit. A reader calls Cell::mustBe, which describes the value and passes on to Row::fail, which
 * adds the row's name and id; neither returns.
 */
#include "data/table.h"

#include "foundation/text.h"

namespace zem::Common {

std::string neutral(const std::string& name) { return "xmlData/" + name; }
std::string localised(const std::string& name) { return "xmlData/" + Language::getLanguageCode() + "/" + name; }

void Row::fail(std::string_view what) const
{
    // The first of these attributes that the row has names it; a row without one is reported by
    // its element alone.
    std::string id;
    for (const char* name : {"id", "ID", "groupId"})
        if (const auto a = element.attribute(name); a && id.empty()) id = fmt::format(" {}=\"{}\"", name, a.value());
    file.fail(element, fmt::format("<{}{}> {}", element.name(), id, what));
}

void Cell::mustBe(std::string_view what) const
{
    const std::string_view all = row.element.attribute(attribute).value();
    row.fail(fmt::format("has {}=\"{}\"{}, which must be {}", attribute, all, text == all ? "" : fmt::format(" with \"{}\"", text), what));
}

void readCell(float& value, const Cell& cell)
{
    if (!engine::parse(cell.text, value)) cell.mustBe("a number");
}

void readCell(std::string& value, const Cell& cell) { value = cell.text; }

void readCell(engine::Vec3& value, const Cell& cell)
{
    std::array<float, 2> place{};
    // "1.5,2,9" gives x 1.5, y 2 and z -10; the third number is ignored, and a single one is
    // refused.
    first(2)(place, cell);
    value = {place[0], place[1], -10};
}

void whole(float& value, const Cell& cell)
{
    int number = 0;
    readCell(number, cell);
    value = float(number);
}

void translated(std::string& value, const Cell& cell) { value = Msg::getMsgByKey(std::string(cell.text)); }

}
