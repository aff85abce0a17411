#!/usr/bin/python3
"""Turns content/ into the package that the game loads.

    package.py OUT              makes what is missing or changed, on all cores
    package.py OUT --only TEXT  only outputs whose path holds TEXT (nothing is removed then)
    package.py OUT --list       names every output

Every module in makers/ offers jobs(): a list of Job. A job runs again only when its arguments, the
contents of its inputs or the code that makes it changed. Paths of outputs are the resource paths by which
the game asks for them, with an extension.
"""
import argparse, concurrent.futures, ctypes, hashlib, importlib, json, os, pkgutil, re, shutil, signal, sys, time, traceback
from concurrent.futures.process import BrokenProcessPool
from dataclasses import dataclass, field
from pathlib import Path
from typing import Callable
os.environ.setdefault("OMP_NUM_THREADS", "1")     # one process a core is enough; libraries read it when they are loaded
from painters import look, raster, sources

for name, number, size in ("MALLOC_MMAP_MAX_", -4, 0), ("MALLOC_TRIM_THRESHOLD_", -1, 1 << 30):
    os.environ.setdefault(name, str(size))        # freed memory is used again: to get it anew from the system takes longer than much of the painting
    ctypes.CDLL(None).mallopt(number, size)

TOOLS = Path(__file__).resolve().parent
CONTENT = TOOLS.parent / "content"
MADE = Path(look.CACHE, "made")
KILLED = ("package: a painter was killed, most likely because the memory ran out. What is made stays made: close other programs and start again, "
          "or let fewer paint at once: tools/package.py {out} --jobs {jobs}")


@dataclass
class Job:
    outputs: list            # paths below the package
    make: Callable           # make(out_paths, *args), a function at the top of its module
    args: tuple = ()
    inputs: list = field(default_factory=list)    # files it reads
    code: list = field(default_factory=list)      # further files of code whose change matters; painters that are imported count by themselves
    weight: float = 1                             # expected seconds: the longest start first
    last: bool = False                            # reads what the others have made


_seen = {}


def digest(path):
    if path not in _seen:
        _seen[path] = hashlib.sha1(Path(path).read_bytes()).hexdigest()
    return _seen[path]


def key(job):
    code = sources.needed([sys.modules[job.make.__module__].__file__, *job.code])
    said = re.sub(r"__\d+", "", repr(job.args).replace(str(CONTENT), ""))         # ids are numbered anew in each process
    parts = [job.make.__qualname__, said, *map(str, job.outputs)]
    parts += [f"{Path(p).name}={digest(str(p))}" for p in [*code, *job.inputs]]
    return hashlib.sha1("\n".join(parts).encode()).hexdigest()


def run(job, out, name):
    """Makes a job's files, or takes slow ones that another copy of the project has made already. Returns whether they are what their key says:
    somebody may have edited the inputs meanwhile."""
    paths = [out / o for o in job.outputs]
    for p in paths:
        p.parent.mkdir(parents=True, exist_ok=True)
    store = [MADE / f"{name}-{i}" for i in range(len(paths))] if job.weight > .25 else []
    if store and all(s.exists() for s in store):
        for s, p in zip(store, paths):
            shutil.copyfile(s, p)
            os.utime(s)
        return True
    job.make(paths, *job.args)
    missing = [str(p) for p in paths if not p.exists()]
    if missing:
        raise RuntimeError("not made: " + ", ".join(missing))
    _seen.clear()
    if key(job) != name:
        return False
    for s, p in zip(store, paths):
        fresh = MADE / f"{s.name}.{os.getpid()}"
        shutil.copyfile(p, fresh)
        os.replace(fresh, s)
    return True


def forget(folder, days):
    """Removes the files that no build has used for so many days."""
    for path in (p for p in Path(folder).rglob("*") if p.is_file()):
        try:
            if time.time() - path.stat().st_mtime > days * 86400:
                path.unlink()
        except FileNotFoundError:                 # another build removed it
            pass


def tied():
    """A worker ends with the build, however that ends."""
    ctypes.CDLL(None).prctl(1, signal.SIGTERM)


def hands():
    """One worker a core, if other programs leave enough memory: each comes to hold up to 1.8 gigabytes, the more of them the less."""
    free = re.findall(r"^Mem(?:Free|Available): *(\d+)", Path("/proc/meminfo").read_text(), re.M)[-1]      # KB; some systems tell only the first
    return max(1, min(os.cpu_count(), int(free) // 1_800_000))


def all_jobs():
    sys.path.insert(0, str(TOOLS))
    jobs = []
    for module in sorted(m.name for m in pkgutil.iter_modules([str(TOOLS / "makers")])):
        jobs += importlib.import_module("makers." + module).jobs()
    owner = {}
    for job in jobs:
        for o in job.outputs:
            if o.lower() in owner:
                sys.exit(f"{o} is made twice")
            owner[o.lower()] = job
    return jobs


def build(out, only, workers):
    out.mkdir(parents=True, exist_ok=True)
    MADE.mkdir(parents=True, exist_ok=True)
    forget(look.CACHE, 5)
    stamp_file = out / ".stamps.json"
    stamps = json.loads(stamp_file.read_text()) if stamp_file.exists() else {}
    with concurrent.futures.ThreadPoolExecutor(1) as helper:
        compiled = helper.submit(raster.library)
        jobs = all_jobs()
        compiled.result()
    (out / ".outputs.txt").write_text("".join(f"{o}\n" for j in jobs for o in j.outputs))    # what a whole build holds
    jobs = [j for j in jobs if not only or any(only in o for o in j.outputs)]
    if not jobs:
        sys.exit(f"package: no file has {only} in its path; --list names them all")
    keys = {id(j): key(j) for j in jobs}
    due = [j for j in jobs if any(stamps.get(o) != keys[id(j)] or not (out / o).exists() for o in j.outputs)]
    if not only:
        wanted = {o for j in jobs for o in j.outputs}
        for o in [o for o in stamps if o not in wanted]:
            (out / o).unlink(missing_ok=True)
            del stamps[o]
    made, start, last = 0, time.time(), 0.0
    clear = "\033[K" * sys.stdout.isatty()                    # the compiler's line may be longer

    def save():
        temporary = stamp_file.with_suffix(".new")
        temporary.write_text(json.dumps(stamps, sort_keys=True))
        os.replace(temporary, stamp_file)

    def finished():
        """Each job with its future as it comes; those that read the others' files behind them, when the painters have given their memory back."""
        for last in False, True:
            with concurrent.futures.ProcessPoolExecutor(workers, initializer=tied) as pool:
                running = {pool.submit(run, j, out, keys[id(j)]): j for j in sorted(due, key=lambda j: -j.weight) if j.last == last}
                yield from ((running[f], f) for f in concurrent.futures.as_completed(running))

    try:
        for n, (job, done) in enumerate(finished(), 1):
            if isinstance(error := done.exception(), BrokenProcessPool):
                raise error
            if error:
                print(f"\r{clear}{job.outputs[0]}: {error}", file=sys.stderr)
                if not isinstance(error, RuntimeError):       # which a maker raises for whoever wrote the file
                    traceback.print_exception(error, limit=-3)
                continue
            made += 1
            stamps.update({o: keys[id(job)] if done.result() else "" for o in job.outputs})
            if time.time() - last > 2:
                last = time.time()
                save()
                print(f"\rpackage: {n} of {len(due)}{clear}", end="", flush=True)
    except BrokenProcessPool:                                 # all that is left fails with it, even what was not handed out yet
        print(f"\n{KILLED.format(out=out, jobs=max(1, workers // 2))}", file=sys.stderr)
    save()
    if due:
        print(f"\rpackage: {made} made, {len(jobs) - len(due)} kept, {len(due) - made} failed, {time.time() - start:.1f} s{clear}")
    return len(due) - made


if __name__ == "__main__":
    p = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    p.add_argument("out", type=Path)
    p.add_argument("--only", default="")
    p.add_argument("--list", action="store_true")
    p.add_argument("--jobs", type=int, default=hands())
    a = p.parse_args()
    signal.signal(signal.SIGINT, signal.SIG_DFL)  # Ctrl-C ends the workers, too
    if a.list:
        print("\n".join(sorted(o for j in all_jobs() for o in j.outputs)))
    else:
        sys.exit(1 if build(a.out.resolve(), a.only, a.jobs) else 0)
