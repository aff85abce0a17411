"""Music from scores in ABC notation, effects from recipes. content/sounds/README.md tells how they are written."""
import random, re, subprocess, tempfile, zlib
from pathlib import Path

import mido
import numpy as np
from package import CONTENT, Job

MUSIC, SOUNDS = CONTENT / "music", CONTENT / "sounds"
INSTRUMENTS = "/usr/share/sounds/sf2/FluidR3_GM.sf2"
RATE = 44100
CEILING = 0.89          # no sample is louder
EARLY = 0.02            # seconds by which a player may be early on the first beat
EVEN_TOUCH = 88         # velocity towards which players lean: soft is not lost under a battle, loud does not startle
EVEN = -20              # loudness of every layer of an effect before its gain


def command(*words, data=None):
    """The output of a program; its complaint becomes the error of the job."""
    done = subprocess.run([str(w) for w in words], input=data, capture_output=True)
    if done.returncode:
        raise RuntimeError(f"{words[0]}: {done.stderr.decode(errors='replace').strip()}")
    return done.stdout


# ---- loudness -------------------------------------------------------------------------------------------------

def loudness(sound, window):
    """Decibels as the ear weighs them, for each window of so many seconds; sound is (samples, channels). One channel comes out of both
    speakers."""
    size = int(window * RATE)
    f = np.fft.rfftfreq(size, 1 / RATE) ** 2
    weight = (f / (f + 60 ** 2)) ** 2 * (1 + 1.5 * f / (f + 1500 ** 2))
    heard = []
    for start in range(0, len(sound), size):
        tones = np.fft.rfft(sound[start:start + size], size, axis=0)
        heard.append(weight @ (tones.real ** 2 + tones.imag ** 2).sum(axis=1))
    return 10 * np.log10(4 / sound.shape[1] * np.array(heard) / size ** 2 + 1e-12)


def at_level(sound, level, window):
    """Long sounds are measured by their louder passages, short ones by their loudest moment."""
    measured = loudness(sound, window)
    measured = measured[measured > measured.max() - 12] if window > 1 else measured.max()
    sound = sound * 10 ** ((level - np.mean(measured)) / 20)
    knee = CEILING * 0.75
    loud = np.abs(sound) > knee
    over = (np.abs(sound[loud]) - knee) / (CEILING - knee)
    sound[loud] = np.sign(sound[loud]) * (knee + (CEILING - knee) * np.tanh(over))
    return sound


def write(out, sound):
    command("oggenc", "-Q", "--raw", "--raw-rate", RATE, "--raw-chan", sound.shape[1], "--raw-bits", 16, "--serial", 1,
            "--quality", 4, "--output", out, "-", data=np.round(sound * 32767).astype("<i2").tobytes())


# ---- scores ---------------------------------------------------------------------------------------------------

def to_midi(score, folder):
    path = Path(folder) / "score.mid"
    said = command("abc2midi", score, "-o", path).decode()
    if faults := re.findall(r"^(?:Error|Warning).*", said, re.M):
        raise RuntimeError("\n".join([f"{Path(score).name} is not in order:", *faults[:12]]))
    return mido.MidiFile(path)


def changed(message, **values):
    """A copy; what mido checks at each change takes longer than the rest."""
    new = object.__new__(type(message))
    vars(new).update(vars(message), **values)
    return new


BREATH = mido.Message("control_change", control=11)


def breath(channel, value=111):
    return changed(BREATH, channel=channel, value=value)


def swell(channel, start, end):
    """A long note grows and is let go, as breath and bow do it."""
    return [(round(start + (end - start) * part), breath(channel, value))
            for part, value in ((.15, 114), (.3, 117), (.5, 118), (.7, 115), (.85, 111))]


def played(midi):
    """The music as people play it: nobody hits every beat alike, a line swells as it climbs, and notes are let go a little
    before the next. Also its length, and the ticks before its first beat."""
    beat, length = midi.ticks_per_beat, 0
    lead = beat // 8
    result = mido.MidiFile(ticks_per_beat=beat)
    for number, track in enumerate(midi.tracks):
        rng, now, begun, events, usual = random.Random(number), 0, {}, [], None
        for m in track:
            now += m.time
            at = now                                    # an instrument is ready before its first note
            if m.type == "note_on" and m.velocity:
                usual = m.note if usual is None else usual + (m.note - usual) / 12
                touch = EVEN_TOUCH + (m.velocity - EVEN_TOUCH) * 0.75 + (m.note - usual) * 0.5 + rng.gauss(0, 3)
                m = changed(m, velocity=max(1, min(127, round(touch))))
                begun[m.note] = now, lead + round(rng.gauss(0, beat / (160 if m.channel == 9 else 70)))
                at = max(0, now + begun[m.note][1])
            elif m.type in ("note_on", "note_off"):
                since, shift = begun[m.note]
                at = max(0, now + shift - min(beat // 8, (now - since) // 6))
                if now - since > beat * 1.5:
                    events += swell(m.channel, since + lead, at)
            elif m.type == "program_change":
                events.append((at, breath(m.channel)))
            if m.type != "end_of_track":
                events.append((at, m))
        if usual is not None:       # the track of the tempos ends later
            length = max(length, now)
        events.sort(key=lambda e: e[0])
        times = [0, *(at for at, _ in events)]
        result.tracks.append(mido.MidiTrack(changed(m, time=at - last) for (at, m), last in zip(events, times)))
    return result, length // (beat // 2) * (beat // 2), lead      # a track closes a few ticks after its last bar


def seconds(midi, ticks):
    tempo, now, total = 500000, 0, 0.0
    for m in mido.merge_tracks(midi.tracks):
        step = min(m.time, ticks - now)
        total += mido.tick2second(step, midi.ticks_per_beat, tempo)
        now += step
        if now >= ticks:
            return total
        if m.type == "set_tempo":
            tempo = m.tempo
    return total + mido.tick2second(ticks - now, midi.ticks_per_beat, tempo)


def performance(score, loop, room=0.7):
    """A score as (samples, 2). What rings on after the end of a loop rings over its start."""
    with tempfile.TemporaryDirectory() as folder:
        midi, length, lead = played(to_midi(score, folder))
        midi.save(f"{folder}/played.mid")
        command("fluidsynth", "-niq", "-r", RATE, "-T", "raw", "-O", "float", "-F", f"{folder}/sound",
                "-o", "synth.dynamic-sample-loading=1", "-o", "synth.chorus.active=0", "-o", "synth.polyphony=512",
                "-o", f"synth.reverb.room-size={room}", "-o", "synth.reverb.damp=0.3", "-o", "synth.reverb.width=0.9",
                "-o", "synth.reverb.level=0.6", "-g", 0.3, INSTRUMENTS, f"{folder}/played.mid")
        sound = np.fromfile(f"{folder}/sound", "<f4").reshape(-1, 2)
    if not sound.any():
        raise RuntimeError(f"{Path(score).name} is silent: has it notes, and is {INSTRUMENTS} there?")
    begin = seconds(midi, lead)
    sound = sound[int((begin - EARLY) * RATE):]
    if not loop:
        return sound
    end = round((seconds(midi, length + lead) - begin) * RATE)
    result = sound[:end]
    for start in range(end, len(sound), end):
        rest = sound[start:start + end]
        result[:len(rest)] += rest
    return result


def music(out, score):
    """The line "%%audio once mono level=-20" in a score says how it differs from a looping piece in stereo."""
    words = re.search(r"^%%audio(.*)", Path(score).read_text(), re.M)
    words = words.group(1).split() if words else []
    level = next((float(w[6:]) for w in words if w.startswith("level=")), -23)
    sound = performance(score, "once" not in words)
    if "once" in words:
        sound = trimmed(sound)
    if "mono" in words:
        sound = sound.mean(axis=1, keepdims=True)
    write(out[0], at_level(sound, level, 3))


# ---- effects --------------------------------------------------------------------------------------------------

def trimmed(sound, floor=-60):
    """Without the silence at the end, faded out so that the cut is not heard."""
    size = RATE // 50
    peaks = np.abs(sound[:len(sound) // size * size]).reshape(-1, size * sound.shape[1]).max(axis=1)
    loud = np.nonzero(peaks > peaks.max() * 10 ** (floor / 20))[0]
    sound = sound[:(loud[-1] + 1) * size].copy()
    fade = min(len(sound) // 4, RATE // 10)
    sound[-fade:] *= np.linspace(1, 0, fade)[:, None] ** 2
    return sound


def sox(effects, sound=None):
    """A chain of sox effects on a sound, or on nothing when it starts with "synth"."""
    raw = ["-t", "raw", "-e", "float", "-b", 32, "-r", RATE, "-c", 1]
    source = ["-n", "-r", RATE, "-c", 1] if sound is None else [*raw, "-"]
    data = command("sox", "-R", "-V1", *source, *raw, "-", *effects,
                   data=None if sound is None else sound.astype("<f4").tobytes())
    return np.frombuffer(data, "<f4").astype(float)


def tune(words, take):
    """Notes in ABC for one instrument: tune 56 1/4=120 C2 E2 G2. Behind the word "or" stand those of the next take."""
    program, tempo, *notes = words
    each = " ".join(notes).split(" or ")
    notes = each[(take - 1) % len(each)].split()
    drum = program.startswith("kit")
    lines = ["X:1", "M:none", "L:1/8", "Q:" + tempo, "K:C"]
    lines += ["%%MIDI channel 10"] if drum else []
    lines += ["%%MIDI program " + program.removeprefix("kit"), " ".join(notes) + " |"]
    with tempfile.NamedTemporaryFile("w", suffix=".abc") as score:
        score.write("\n".join(lines) + "\n")
        score.flush()
        return performance(score.name, False, room=0.3).mean(axis=1)


def between(text, rng):
    """"-9..0" is any number between the two, "0.5" is itself."""
    low, _, high = text.partition("..")
    return rng.uniform(float(low), float(high or low))


def laid(track, sound, words, rng):
    """Adds a layer as often as the words say: at=0..0.4 times=20 every=0.5 gain=-9..0 speed=0.9..1.1."""
    how = {"at": "0", "times": "1", "every": "0", "gain": "0", "speed": "1"}
    for word in words:
        name, equals, value = word.partition("=")
        if name not in how or not equals:
            raise RuntimeError(f"{word!r} is none of {', '.join(how)}")
        how[name] = value
    for n in range(int(how["times"])):
        at = between(how["at"], rng) + n * float(how["every"])
        speed, gain = between(how["speed"], rng), 10 ** (between(how["gain"], rng) / 20)
        copy = np.interp(np.arange(0, len(sound) - 1, speed), np.arange(len(sound)), sound) * gain
        start = int(at * RATE)
        if len(track) < start + len(copy):
            track = np.concatenate([track, np.zeros(start + len(copy) - len(track))])
        track[start:start + len(copy)] += copy
    return track


def layer(words, take, rng):
    if words[0] == "tune":
        return tune(words[1:], take)
    if words[0] == "part":
        sound = recipe(SOUNDS / "parts" / f"{words[1]}.sound", take)[0]
        return sox(words[2:], sound) if words[2:] else sound
    sound = sox(words)
    return sound if take == 1 else laid(np.zeros(0), sound, ["speed=0.92..1.08"], rng)


def recipe(path, take=1):
    """The sound of a recipe and its level. Another take has other chances, and noises a little higher or lower."""
    layers, mix, level = {}, np.zeros(0), -20.0
    rng = random.Random(zlib.crc32(Path(path).stem.encode()) + take - 1)
    for number, line in enumerate(Path(path).read_text().splitlines(), 1):
        words = line.partition("#")[0].split()
        if not words:
            continue
        name, *rest = words
        try:
            if name == "level":
                level = float(rest[0])
            elif name == "takes":
                continue
            elif name == "add":
                if rest[0] not in layers:
                    raise RuntimeError(f"there is no layer {rest[0]!r} above")
                mix = laid(mix, layers[rest[0]], rest[1:], rng)
            elif name == "all":
                mix = sox(rest, mix)
            else:
                sound = layer(rest, take, rng)
                layers[name] = sound * 10 ** ((EVEN - loudness(sound[:, None], 0.05).max()) / 20)
        except (RuntimeError, ValueError, IndexError, OSError) as error:
            raise RuntimeError(f"{Path(path).name}, line {number}: {error}") from None
    if not mix.any():
        raise RuntimeError(f"{Path(path).name} is silent")
    return mix, level


def effect(out, path, take):
    sound, level = recipe(path, take)
    write(out[0], at_level(trimmed(sound[:, None]), level, 0.2))


def takes(path):
    """The takes of an effect by their names: what is heard often isn't always the same."""
    number = re.search(r"^takes (\d+)", path.read_text(), re.M)
    return [path.stem, *(f"{path.stem}_{n}" for n in range(2, int(number[1]) + 1 if number else 2))]


def jobs():
    parts = sorted((SOUNDS / "parts").glob("*.sound"))
    return [Job([f"audios/{f.stem}.ogg"], music, (str(f),), [f], weight=9) for f in sorted(MUSIC.glob("*.abc"))] + \
           [Job([f"audios/{name}.ogg"], effect, (str(f), take), [f, *parts], weight=1)
            for f in sorted(SOUNDS.glob("*.sound")) for take, name in enumerate(takes(f), 1)]
