#pragma once
// What a view is opened with: values and actions by name. An empty bag stands for none.
//
//     ui_shop::showDialog(uiParam().setValue("pageIdx", 4).setValue("closeCallback", Callback<>(*this, [this] { refresh(); })));
#include "foundation/types.h"
#include "foundation/value_bag.h"

class uiParam : public ValueBag {
public:
    template<class T> uiParam& setValue(const std::string& key, T value) { return put(key, std::move(value)), *this; }
    template<class T> [[nodiscard]] T getValue(const std::string& key, T defaultvalue) const { return get(key, std::move(defaultvalue)); }
    [[nodiscard]] std::string getValue(const std::string& key, const char* defaultvalue) const
    {
        return get(key, std::string(defaultvalue));
    }

    uiParam& PutIntValue(const std::string& key, int value) { return setValue(key, value); }
    uiParam& PutBoolValue(const std::string& key, bool value) { return setValue(key, value); }
    [[nodiscard]] int GetIntValue(const std::string& key, int defaultvalue) const { return getValue(key, defaultvalue); }
    [[nodiscard]] bool GetBoolValue(const std::string& key, bool defaultvalue) const { return getValue(key, defaultvalue); }
};
