#pragma once
// Copies of a record's values, taken by its description instead of writing it, to put them back.
#include <functional>
#include <vector>

namespace zem {

class KeptValues {
public:
    template<class... T> void operator()(T&... values) { (keep(values), ...); }
    template<class A> void counted(A& array) { keep(array); }
    template<class M> void wideKeys(M& map) { keep(map); }
    template<class C, class Write, class Read> void records(C& all, Write, Read) { keep(all); }
    template<class T> void note(const T&) {}
    void putBack() const
    {
        for (const auto& restore : restores_) restore();
    }

private:
    template<class T> void keep(T& value)
    {
        restores_.push_back([&value, copy = value] { value = copy; });
    }
    std::vector<std::function<void()>> restores_;
};

}
