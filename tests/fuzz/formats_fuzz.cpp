// The engine's own formats: records, layouts, animations, films, pictures, sounds, settings.
#include "engine/scene/engine.h"
#include "engine/services/settings.h"
#include "engine/stage/pictures.h"
#include "engine/stage/sound.h"
#include "engine/stage/widgets.h"
#include "fuzz.h"

#include <SDL_image.h>
#include <filesystem>
#include <fstream>
#include <iterator>

using namespace engine;

namespace {
struct Unit {
    std::string name;
    std::int32_t hp = 7;
    std::vector<float> ways{1, 2};
    template<class S> void fields(S& s) { s(name), s(hp), s(ways); }
};

std::string goodRecord()
{
    ByteWriter out, inner;
    Unit unit{"Ney"};
    unit.fields(inner);
    out.write(std::int32_t(2));
    out.block(inner);
    out.block(inner);
    out(std::vector<std::string>{"a", std::string(200, 'b')});
    return {out.bytes().begin(), out.bytes().end()};
}

void readRecord(const std::string& bytes)
{
    try {
        ByteReader in(std::span(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()));
        for (int n = in.count(4); n > 0; --n) {
            ByteReader block = in.block();
            Unit().fields(block);
        }
        (void)in.read<std::vector<std::string>>();
    } catch (const BadBytes&) {
    }
}

void readLayout(const std::string& text)
{
    const LogCapture log;
    try {
        Template::of("layout", text)->make();
        World::frame(.02);
        Arranged::afterFrame();
    } catch (const BadResource&) {
    } catch (const std::logic_error&) { // a widget lacks another one, and says which
    }
    World::clear();
}

const std::filesystem::path folder = newFolder();

// Writes the bytes to a file of the package, then uses it.
Reader fromFile(const std::string& name, std::vector<std::string> good, const std::function<void(const std::string& path)>& use)
{
    writeFile((folder / name).string(), std::string_view(good.front()));
    return {name, std::move(good), [=](const std::string& bytes) {
                std::filesystem::remove(folder / name); // quicker than writing over it
                std::ofstream((folder / name), std::ios::binary) << bytes;
                const LogCapture log;
                use(name.substr(0, name.find('.')));
                World::clear();
            }};
}

void playAnimation(const std::string& path)
{
    auto& figure = Node::make("n").add<Figure>();
    figure.setSource(path);
    figure.play("go");
    figure.queue("stand", true);
    for (int i = 0; i < 5; ++i) {
        World::frame(.3);
        (void)figure.frame();
        (void)figure.parts();
        (void)figure.bone("head");
    }
}

void playFilm(const std::string& path)
{
    Node& node = Node::make("film");
    node.setSize({100, 50});
    auto& player = node.add<VideoPlayer>();
    player.setClip(path);
    player.play();
    for (int i = 0; i < 5; ++i) World::frame(.5);
}

void showPicture(const std::string& path)
{
    forgetPictures();
    const Picture* picture = findPicture(path);
    if (!picture) return;
    const PixelsRef pixels = picture->pixels();
    PictureCopy copy{.part = {0, 0, picture->info.size.x, picture->info.size.y}, .width = 20, .height = 20, .to = {0, 0, 20, 20}};
    copy.border = picture->info.border;
    PixelStore::the().finish(std::array{copy.of(*picture, 1)});
}

void openSettings(const std::string& path)
{
    const std::string file = (folder / (path + ".settings")).string();
    Settings::open(file);
    std::filesystem::remove(file + ".broken"); // thousands of them would take most of the time
}

std::string goodPicture()
{
    const std::string file = (folder / "made.png").string();
    SDL_Surface* s = SDL_CreateRGBSurfaceWithFormat(0, 8, 6, 32, SDL_PIXELFORMAT_ARGB8888);
    IMG_SavePNG(s, file.c_str());
    SDL_FreeSurface(s);
    const auto bytes = *readFile(file);
    return {bytes.begin(), bytes.end()};
}

const std::string layout = R"(<template><style name="big"><Text size="30" color="#ff0000"/></style>
<part name="button" text="ok" w="80"><node name="b" size="{w},30"><Image/><Button/><node name="t" anchor="fill" margin="1,2,3,4"><Text style="big" text="{text}"/></node><children/></node></part>
<node name="view" shown="true"><Canvas order="2"/><repeat count="3"><button name="b{i}" at="{i},5" text="go {i}"><node name="x" turn="90" scale="-1,2"/></button></repeat>
<node name="list" anchor="0,0,1,.5" pivot="0,1"><ScrollView/><node name="Content"><VerticalLayout spacing="3" padding="1"/><node size="10,10"/></node></node></node></template>)";
const std::string figure = R"(<figure picture="p" left="q"><frame rect="0,0,8,6" at="-4,-6"/><frame rect="1,1,4,4" at="0,0"/>
<animation name="go" fps="12" frames="0 1 1 0"><event name="e" at="0.1" text="x"/><bone name="head" at="1,2 3,4 5,6 7,8"/></animation><animation name="stand" fps="3" frames="1"/></figure>)";
const std::string motion = R"(<motion><part name="a" picture="p" at="1,2"/><part name="head" parent="a"/>
<animation name="go" length="0.7"><keys part="a" at="0 0.3 0.6" scale="0 1.2 1" alpha="0 1 1" tint="#ffffff #ff0000 #00ff00" ease="OutBack"/><event name="e" at="0.3"/></animation>
<animation name="stand" length="1"><keys part="head" at="0 1" x="0 5" turn="0 360"/></animation></motion>)";
const std::string film =
    R"(<film music="m"><shot picture="p" seconds="1" zoom="1 1.2" move="0,0 5,5" caption="c"/><shot picture="q" seconds="0.4" fade="0.1"/></film>)";
const std::string sheet = R"(<picture border="1,1,2,2"><frame rect="0,0,4,3"/><frame rect="4,3,4,3"/></picture>)";
const std::string settings = R"(<settings><set name="a" value="3"/><set name="b" value="x&#10;y"/></settings>)";
}

int main(int count, char** arguments)
{
    const std::string ogg =
        std::string("OggS") + std::string(24, '\1') + "\1vorbis" + std::string(24, '\2') + "OggS" + std::string(20, '\1');
    const std::vector<Reader> readers{{"records", {goodRecord()}, readRecord},
                                      {"layouts", {layout}, readLayout},
                                      fromFile("a.figure.xml", {figure}, playAnimation),
                                      fromFile("b.motion.xml", {motion}, playAnimation),
                                      fromFile("c.film.xml", {film}, playFilm),
                                      fromFile("d.png", {goodPicture()}, showPicture),
                                      fromFile("d.picture.xml", {sheet}, showPicture),
                                      fromFile("e.ogg", {ogg}, [](const std::string& path) { Sound(false).once(path, 1); }),
                                      fromFile("f.settings", {settings}, openSettings)};
    Resources::mount(folder.string());
    const int status = fuzz(count, arguments, readers);
    std::filesystem::remove_all(folder);
    return status;
}
