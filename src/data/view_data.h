#pragma once
#include <string>

namespace zem::UI {

// A row of the table of views.
struct ViewData {
    int m_id = 0;
    std::string m_guid, m_name, m_describ;
    std::string m_path; // of its template, with "Resources/" before it and an extension behind
};

}
