// Plays a script without a window: marshal-drive [--package FOLDER]... FILE ("-": what is typed). driver/script.h and the headers in drive/
// tell what it may say.
#include "drive/alike.h"
#include "drive/fight.h"
#include "drive/gallery.h"
#include "drive/hasty.h"
#include "drive/lead.h"
#include "drive/look_map.h"
#include "drive/plan.h"
#include "drive/reign.h"
#include "drive/wander.h"
#include "driver/script.h"
#include "engine/scene/resources.h"
#include "profile/passing_folder.h"

#include <fstream>
#include <iostream>
#include <iterator>

int main(int count, char** arguments)
{
    std::vector<std::string> packages;
    std::string file;
    for (int i = 1; i < count; ++i) {
        if (std::string_view(arguments[i]) == "--package" && i + 1 < count)
            packages.emplace_back(arguments[++i]);
        else
            file = arguments[i];
    }
    if (file.empty()) return std::cerr << "marshal-drive [--package FOLDER]... FILE\n", 2;
    std::ifstream stream(file);
    if (file != "-" && !stream) return std::cerr << file << " can't be read\n", 2;
    std::istream& in = file == "-" ? std::cin : stream;
    const std::string script{std::istreambuf_iterator<char>(in), {}};
    if (packages.empty()) packages.emplace_back("build/package");
    try {
        const PassingFolder playersFiles;
        for (const std::string& p : packages) engine::Resources::mount(p);
        engine::Driver driver;
        addGallery();
        addAlike();
        addFight();
        addHasty();
        addLead();
        addMap();
        addPlan();
        addReign();
        addWander();
        std::cout << std::unitbuf; // whoever reads along sees where it stands
        engine::playScript(driver, file, script, std::cout);
        engine::World::clear();
    } catch (const std::exception& error) {
        return std::cerr << error.what() << '\n', 1;
    }
}
