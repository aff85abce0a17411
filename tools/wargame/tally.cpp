/*
 * Adds up tallies and carries them as bytes, so that counts made apart can be joined into one.
 * write() and read() must go through the same fields in the same order, for the bytes carry no
 * names.
 */
#include "wargame/tally.h"

#include <algorithm>

void Tally::add(const Tally& other)
{
    // Taken before the loop and set after it, so the limit ends as the larger of the two and not
    // their sum: 20 and 30 give 30.
    const int limited = std::max(limit, other.limit);
    const auto from = numbers(other);
    const auto to = numbers(*this);
    for (std::size_t i = 0; i < to.size(); ++i) *to[i] += *from[i];
    limit = limited;
    for (const auto& [guid, placed] : other.units) {
        // A guid not met before starts a new entry here, which the other's counts then fill.
        Placed& mine = units[guid];
        mine.name = placed.name;
        mine.steps += placed.steps;
        mine.idle += placed.idle;
        mine.astray += placed.astray;
    }
    for (const auto& [tile, post] : other.posts) posts[tile].rounds += post.rounds, posts[tile].bare += post.bare;
}

void Tally::write(engine::ByteWriter& out) const
{
    for (const int* n : numbers(*this)) out.write(*n);
    out.write(int(units.size()));
    for (const auto& [guid, placed] : units)
        out.write(guid), out.write(placed.name), out.write(placed.steps), out.write(placed.idle), out.write(placed.astray);
    out.write(int(posts.size()));
    for (const auto& [tile, post] : posts) out.write(tile), out.write(post.rounds), out.write(post.bare);
}

void Tally::read(engine::ByteReader& in)
{
    for (int* n : numbers(*this)) in(*n);
    // Entries that are already there and not in the bytes remain, so an empty tally gives an exact
    // copy.
    for (int left = in.count(); left > 0; --left) {
        Placed& placed = units[in.read<int>()];
        in(placed.name), in(placed.steps), in(placed.idle), in(placed.astray);
    }
    for (int left = in.count(); left > 0; --left) {
        Post& post = posts[in.read<int>()];
        in(post.rounds), in(post.bare);
    }
}
