"""content/sounds/*.txt: music and effects written as notes, played here and stored as OGG under the names that the game
asks for.
"""
import re
import subprocess
from typing import NamedTuple

import numpy

from .build import Job
from .problem import Problem

rate = 32000  # samples a second
kinds = {"music": "aa", "effect": "bb", "loop": "bb", "voice": "cc"}  # with the folder where the game looks for them


class Instrument(NamedTuple):
    """A tone is a sum of partials. Struck ones fade by themselves, the higher partials sooner; held ones last as long as
    their note."""
    partials: tuple  # pairs: how many times the pitch, how loud
    octave: int  # of chord tones
    attack: float = 0.004  # seconds, as all below
    fade: float = 0  # 0: held
    release: float = 0.08
    vibrato: float = 0
    breath: float = 0  # noise around the pitch


instruments = {
    "marimba": Instrument(((1, 1), (3.93, 0.22), (9.5, 0.05)), 4, fade=0.28, release=0.2),
    "bell": Instrument(((1, 1), (2.76, 0.35), (5.4, 0.16), (8.9, 0.05)), 5, fade=0.7, release=0.9),
    "musicbox": Instrument(((1, 1), (2, 0.1), (3.02, 0.22), (6.1, 0.07)), 5, fade=0.5, release=0.6),
    "guitar": Instrument(tuple((n, 1 / n ** 1.35) for n in range(1, 9)), 3, fade=0.55, release=0.15),
    "piano": Instrument(((1, 1), (2, 0.45), (3, 0.2), (4, 0.12), (5, 0.05), (7, 0.02)), 4, fade=0.8, release=0.15),
    "organ": Instrument(((1, 1), (2, 0.4), (3, 0.12), (4, 0.12)), 4, attack=0.03, release=0.1, vibrato=0.002),
    "flute": Instrument(((1, 1), (2, 0.18), (3, 0.07)), 5, attack=0.05, release=0.1, vibrato=0.004, breath=0.05),
    "whistle": Instrument(((1, 1), (2, 0.04)), 6, attack=0.04, release=0.06, vibrato=0.007, breath=0.04),
    "clarinet": Instrument(((1, 1), (2, 0.06), (3, 0.4), (5, 0.16), (7, 0.06)), 4, attack=0.04, vibrato=0.002),
    "brass": Instrument(tuple((n, 1 / n ** 1.1) for n in range(1, 9)), 4, attack=0.03, release=0.1, vibrato=0.003),
    "strings": Instrument(tuple((n * (1 + d), 0.5 / n ** 1.6) for n in range(1, 6) for d in (-0.003, 0.003)), 4,
                          attack=0.25, release=0.4),
    "bass": Instrument(((1, 1), (2, 0.35), (3, 0.12)), 2, attack=0.006, fade=0.6, release=0.06),
    "wind": Instrument((), 5, attack=0.03, release=0.08, breath=1),
    "buzz": Instrument(tuple((n, 1 / n) for n in range(1, 12, 2)), 3, attack=0.005, release=0.04),
}
# Drums: the pitch from and to, its fading; the noise around a pitch, its loudness and fading.
drums = {
    "k": ((130, 45, 0.12), (60, 0, 0.01)),
    "s": ((190, 150, 0.05), (2600, 0.7, 0.07)),
    "h": ((0, 0, 0.01), (8000, 0.8, 0.03)),
    "o": ((0, 0, 0.01), (7500, 0.7, 0.12)),
    "c": ((0, 0, 0.01), (1500, 0.9, 0.06)),
    "w": ((980, 900, 0.025), (2500, 0.05, 0.01)),
    "t": ((320, 190, 0.1), (400, 0.1, 0.03)),
    "b": ((90, 40, 0.45), (300, 0.8, 0.3)),
}
chords = {"": (0, 4, 7), "m": (0, 3, 7), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10), "M7": (0, 4, 7, 11), "6": (0, 4, 7, 9),
          "sus": (0, 5, 7), "dim": (0, 3, 6), "aug": (0, 4, 8), "9": (0, 4, 10, 14)}
steps = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}


class Track(NamedTuple):
    instrument: str
    volume: float
    pan: float  # -1 left to 1 right
    bars: list  # of lists of signs
    line: int


class Score:
    """One sound, parsed from its text."""

    def __init__(self, file, tempo, echo):
        self.file, self.tempo, self.beats, self.swing, self.echo, self.volume = file, tempo, 4, 0, echo, 0.7
        self.parts, self.order = {"": []}, []

    def read(self, first_line, text):
        part = self.parts[""]
        for number, line in enumerate(text.splitlines(), first_line):
            words = line.split()
            try:
                match words:
                    case []:
                        continue
                    case ["tempo" | "beats" | "swing" | "echo" | "volume" as setting, value]:
                        setattr(self, setting, float(value))
                    case ["part", name]:
                        part = self.parts.setdefault(name, [])
                    case ["play", *names]:
                        self.order += names
                        if unknown := set(names) - self.parts.keys():
                            raise ValueError(f"there is no part {', '.join(unknown)}")
                    case _ if ":" in line:
                        part.append(_track(line, number))
                    case _:
                        raise ValueError(f"'{words[0]}' is none of tempo, beats, swing, echo, volume, part, play, "
                                         "and no instrument with a colon")
            except ValueError as error:
                raise Problem(self.file, number, error) from None
        if not all(self.parts[name] for name in self.order or [""]):
            raise Problem(self.file, first_line, "has no notes to play")


def plan(content, problems):
    files = {}  # by the name in the code: "level_up" is levelUp there, and the music "room" roomMusic
    for path in sorted({*(content / "sounds").glob("*.txt")} - {content / "sounds/voices.txt"}):
        for name, kind, target, line, text in _sounds(path, problems):
            in_code = re.sub("_(.)", lambda letter: letter[1].upper(), name) + ("Music" if kind == "music" else "")
            files[in_code] = target.rpartition("/")[2]
            yield Job(target, sound, (kind, target, str(path), line, text))
    _check_header(content.parent / "Classes/Sounds.h", files, problems)


def _check_header(header, files, problems):
    for number, line in enumerate(header.read_text().splitlines() if header.exists() else (), 1):
        for name, file in re.findall(r'(\w+) = "(.*)"', line):
            if files.get(name) != file:
                problems.append(Problem(header, number, f"{name} is {files.get(name, 'no sound')} in content/sounds"))


def _sounds(path, problems):
    """Each sound of a file: its name, its kind, the file that the game asks for, its first line and its text."""
    found = []
    for number, line in enumerate(path.read_text().splitlines(), 1):
        line = re.sub(r"(^|\s)#(\s.*|$)", "", line).rstrip()
        words = line.split()
        if words[:1] == ["sound"]:
            if len(words) != 4 or words[2] not in kinds:
                problems.append(Problem(path, number, "expected 'sound NAME KIND FILE', of the kind " + ", ".join(kinds)))
                continue
            found.append((words[1], words[2], f"tmp/{kinds[words[2]]}/{words[3]}.png", number + 1, []))
        elif found:
            found[-1][4].append(line)
        elif words:
            problems.append(Problem(path, number, "expected 'sound NAME KIND FILE' first"))
    return [(*head, "\n".join(text)) for *head, text in found]


def sound(kind, target, file, first_line, text):
    score = Score(file, 120, 0.15) if kind == "music" else Score(file, 240, 0.05)
    score.read(first_line, text)
    samples = play(score, kind in ("music", "loop"))
    if kind == "music":  # all pieces get the same loudness
        samples = numpy.tanh(samples * 0.13 / numpy.sqrt(numpy.mean(samples ** 2)))
    else:
        samples *= score.volume / numpy.abs(samples).max()
    return {target: encode(samples, file, first_line)}


def encode(samples, file, line):
    command = ["oggenc", "-Q", "-r", "-B", "16", "-C", "2", "-R", str(rate), "-q", "3", "-s", "1", "-o", "-", "-"]
    done = subprocess.run(command, input=(samples * 32767).astype("<i2").tobytes(), capture_output=True)
    if done.returncode:
        raise Problem(file, line, done.stderr.decode().strip())
    return done.stdout


def _track(line, number):
    """Parses a track: instrument, volume and pan, then after a colon its bars."""
    head, notes = line.split(":", 1)
    name, *rest = head.split()
    if name not in instruments and name not in ("drums", "chords"):
        raise ValueError(f"there is no '{name}'; there are drums, chords, {', '.join(instruments)}")
    volume, pan = [*map(float, rest), 0, 0][:2]
    return Track(name, volume, pan, [bar.split() for bar in notes.split("|")], number)


# ---- Playing ----
def play(score, looping):
    bar_seconds = score.beats * 60 / score.tempo
    parts = [score.parts[name] for name in score.order or [""]]
    lengths = [max(len(track.bars) for track in part) for part in parts]
    length = int(sum(lengths) * bar_seconds * rate)
    tail = 0 if looping else rate * 2
    mix = numpy.zeros((length + tail, 2))
    cache, at = {}, 0.0
    feel = numpy.random.default_rng(7)
    for part, bars in zip(parts, lengths):
        harmony = next((track for track in part if track.instrument == "chords"), None)
        for track in part:
            if track.instrument == "chords":
                continue
            sides = numpy.sqrt([(1 - track.pan) / 2, (1 + track.pan) / 2])
            for start, seconds, sign, chord in _notes(score, track, harmony, bars, bar_seconds):
                pitches = _pitches(score, track, sign, chord)
                for pitch in pitches:
                    key = track.instrument, pitch, round(seconds, 3)
                    if key not in cache:
                        cache[key] = _drum(pitch) if track.instrument == "drums" else _tone(track.instrument, pitch, seconds)
                    loud = track.volume / len(pitches) ** 0.5 * feel.uniform(0.88, 1)
                    place = int((at + start) * rate) + int(feel.uniform(0, 0.004) * rate)
                    _add(mix, cache[key][:, None] * loud * sides, place)
        at += bars * bar_seconds
    mix = _echoed(mix, score.echo)
    if not looping:
        heard = numpy.flatnonzero(numpy.abs(mix).max(axis=1) > 0.01 * numpy.abs(mix).max())[-1] + 1
        mix = mix[:heard] * numpy.minimum(numpy.arange(heard, 0, -1) / 400, 1)[:, None]
    return mix


def _notes(score, track, harmony, bars, bar_seconds):
    """Start, length, sign and chord of each note; a track shorter than its part begins again."""
    found = []
    for bar in range(bars):
        signs = track.bars[bar % len(track.bars)]
        for index, sign in enumerate(signs):
            start = bar_seconds * (bar + index / len(signs))
            seconds = bar_seconds / len(signs)
            if len(signs) in (8, 16) and index % 2:
                start += score.swing * seconds
            if sign == "-" and found:
                found[-1][1] += seconds
            elif sign not in ".-":
                chord = None
                if harmony:
                    of_bar = harmony.bars[bar % len(harmony.bars)]
                    chord = of_bar[index * len(of_bar) // len(signs)]
                found.append([start, seconds, sign, chord])
    return found


def _pitches(score, track, sign, chord):
    """What one sign sounds like: drums by their letter, else pairs of frequencies, from and to."""
    try:
        if track.instrument == "drums":
            return [drum for drum in sign if drums[drum]]
        octave = instruments[track.instrument].octave
        if sign == "x":
            return [(_frequency(note),) * 2 for note in _chord(chord, octave)]
        if re.fullmatch(r"\d+", sign):
            tones = _chord(chord, octave)
            rounds, tone = divmod(int(sign) - 1, len(tones))
            return [(_frequency(tones[tone] + 12 * rounds),) * 2]
        pairs = [note.partition(">") for note in sign.split("+")]
        return [(_frequency(_note(a)), _frequency(_note(b or a))) for a, _, b in pairs]
    except (ValueError, KeyError, TypeError):
        raise Problem(score.file, track.line, f"'{sign}' is no note of {track.instrument}") from None


def _note(text):
    letter, shift, octave = re.fullmatch(r"([a-g])([#b]?)(-?\d)", text).groups()
    return steps[letter] + {"": 0, "#": 1, "b": -1}[shift] + 12 * int(octave)


def _chord(name, octave):
    letter, shift, kind = re.fullmatch(r"([A-G])([#b]?)(.*)", name).groups()
    root = steps[letter.lower()] + {"": 0, "#": 1, "b": -1}[shift] + 12 * octave
    return [root + step for step in chords[kind]]


def _frequency(note):
    return 440 * 2 ** ((note - 57) / 12)


def _tone(name, pitch, seconds):
    instrument = instruments[name]
    time = numpy.arange(int((seconds + (instrument.fade and instrument.release) + instrument.release) * rate)) / rate
    glide = numpy.minimum(time / seconds, 1)
    frequency = pitch[0] * (pitch[1] / pitch[0]) ** glide
    if instrument.vibrato:
        trembling = numpy.sin(2 * numpy.pi * 5.5 * time) * numpy.minimum(time / 0.3, 1)
        frequency = frequency * (1 + instrument.vibrato * trembling)
    phase = 2 * numpy.pi * numpy.cumsum(frequency) / rate
    wave = numpy.zeros(len(time))
    for times, loud in instrument.partials:
        if max(pitch) * times < rate * 0.45:
            fading = numpy.exp(-time * times ** 0.7 / instrument.fade) if instrument.fade else 1
            wave += loud * numpy.sin(times * phase) * fading
    if instrument.breath:
        wave += instrument.breath * _noise(len(time), 500) * numpy.sin(phase) * 2
    end = numpy.clip((time[-1] - time) / instrument.release, 0, 1)
    return wave * numpy.minimum(time / instrument.attack, 1) * end


def _drum(letter):
    (start, end, fade), (center, loud, noise_fade) = drums[letter]
    time = numpy.arange(int(max(fade, noise_fade) * 6 * rate)) / rate
    wave = numpy.zeros(len(time))
    if start:
        frequency = end + (start - end) * numpy.exp(-time / (fade * 0.3))
        wave += numpy.sin(2 * numpy.pi * numpy.cumsum(frequency) / rate) * numpy.exp(-time / fade)
    if loud:
        hiss = _noise(len(time), center * 0.6) * numpy.sin(2 * numpy.pi * center * time) * 2
        wave += loud * hiss * numpy.exp(-time / noise_fade)
    return wave * numpy.minimum(time / 0.001, 1)


def _noise(length, width):
    """Noise from 0 to `width` Hz."""
    spectrum = numpy.fft.rfft(numpy.random.default_rng(length).normal(size=length))
    frequency = numpy.fft.rfftfreq(length, 1 / rate)
    noise = numpy.fft.irfft(spectrum * numpy.exp(-(frequency / width) ** 2), length)
    return noise / (numpy.abs(noise).max() + 1e-9)


def _add(mix, wave, place):
    """Mixes `wave` in at `place`. What extends past the end of a loop wraps around to its beginning."""
    while len(wave):
        place %= len(mix)
        fits = min(len(wave), len(mix) - place)
        mix[place:place + fits] += wave[:fits]
        wave, place = wave[fits:], place + fits


def _echoed(mix, part):
    """Adds the reverb of a small hall. The echo of a loop's end wraps around to its beginning."""
    size, length = 1 << 17, int(rate * 1.6)  # convolved in blocks, for speed
    time = numpy.arange(length) / rate
    damp = 1 / (1 + (numpy.fft.rfftfreq(size, 1 / rate) / 3500) ** 2)
    random = numpy.random.default_rng(3)
    out = mix.copy()
    for side in (0, 1):
        hall = random.normal(size=length) * numpy.exp(-time / 0.32) * numpy.minimum(time / 0.02, 1)
        hall = numpy.fft.rfft(hall * part / numpy.sqrt(numpy.sum(hall ** 2)), size) * damp
        for start in range(0, len(mix), size - length):
            piece = mix[start:start + size - length, side]
            echo = numpy.fft.irfft(numpy.fft.rfft(piece, size) * hall, size)
            _add(out[:, side:side + 1], echo[:len(piece) + length, None], start)
    return out
