"""Makes the game's music and sound effects. They are written as notes in content/sounds/*.txt, played by instruments.py, and
stored as OGG files under the names that the game uses.
"""
import random
import re
import subprocess
from typing import NamedTuple

import numpy

from . import loudness
from .instruments import Note, drums, font, instruments, play, rate, use_new_synthesizer
from .job import Job
from .problem import Problem
from .source import without_comment

kinds = {"music": "aa", "effect": "bb", "loop": "bb", "voice": "cc"}  # with their folders in the game
music_loudness, effect_loudness = -21, -18  # in LUFS; for effects and voices, at their loudest moment
loudest_peak = 0.6
# Hz below which a phone's speaker plays almost nothing, and the decibels that a sound may lose there.
phone_lowest, phone_loss = 400, 8
chords = {"": (0, 4, 7), "m": (0, 3, 7), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10), "m6": (0, 3, 7, 9), "M7": (0, 4, 7, 11), "6": (0, 4, 7, 9),
          "sus": (0, 5, 7), "dim": (0, 3, 6), "aug": (0, 4, 8), "9": (0, 4, 10, 14)}
steps = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}


class Track(NamedTuple):
    instrument: str
    volume: float
    pan: float  # -1 left to 1 right
    bars: list  # each is a list of signs, such as "c5" or "."
    line: int


class Score:
    """One sound, parsed from its text."""

    def __init__(self, file, tempo, echo, repeats=True):
        self.file, self.tempo, self.beats, self.swing, self.echo, self.volume = file, tempo, 4, 0, echo, 1
        self.repeats = repeats  # whether a track with fewer bars than its part begins again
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
    files = {}  # by the name in Sounds.h: "level_up" is levelUp there, and the music "room" is roomMusic
    for path in sorted({*(content / "sounds").glob("*.txt")} - {content / "sounds/voices.txt"}):
        for name, kind, target, line, text in parse(path, problems):
            in_code = re.sub("_(.)", lambda letter: letter[1].upper(), name) + ("Music" if kind == "music" else "")
            files[in_code] = target.rpartition("/")[2]
            yield Job(target, sound, (kind, target, str(path), line, text, font))
    _check_header(content.parent / "Classes/Sounds.h", files, problems)


def _check_header(header, files, problems):
    for number, line in enumerate(header.read_text().splitlines() if header.exists() else (), 1):
        for name, file in re.findall(r'(\w+) = "(.*)"', line):
            if files.get(name) != file:
                problems.append(Problem(header, number, f"{name} is {files.get(name, 'no sound')} in content/sounds"))


def parse(path, problems):
    """For each sound in the file: its name, its kind, its file in the game, the number of its first line, and its text."""
    found = []
    for number, line in enumerate(path.read_text().splitlines(), 1):
        line = without_comment(line).rstrip()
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


def sound(kind, target, file, first_line, text, _=font):
    score = Score(file, 120, 0.3) if kind == "music" else Score(file, 240, 0.15, repeats=False)
    score.read(first_line, text)
    use_new_synthesizer()
    samples = perform(score, kind in ("music", "loop"))
    if kind == "music":
        samples = louder(samples, music_loudness - loudness.whole(samples, rate))
    else:
        samples = levelled(samples, score.volume)
        lost = loudness.moments(samples, rate).max() - loudness.moments(samples, rate, phone_lowest).max()
        if lost > phone_loss:
            raise Problem(file, first_line - 1, f"loses {lost:.0f} decibels on a phone, whose speaker has nothing below {phone_lowest} Hz")
    return {target: encode(samples, file, first_line)}


def levelled(samples, volume):
    """Makes short sounds equally loud to the ear, apart from their `volume`."""
    return louder(samples, effect_loudness - loudness.moments(samples, rate).max()) * volume


def louder(samples, decibels):
    """Limits the peaks: several sounds together must not be clipped."""
    samples = samples * 10 ** (decibels / 20)
    return loudest_peak * numpy.tanh(samples / loudest_peak)


def encode(samples, file, line):
    command = ["oggenc", "-Q", "-r", "-B", "16", "-C", "2", "-R", str(rate), "-q", "3", "-s", "1", "-o", "-", "-"]
    done = subprocess.run(command, input=(samples * 32767).astype("<i2").tobytes(), capture_output=True)
    if done.returncode:
        raise Problem(file, line, done.stderr.decode().strip())
    return done.stdout


def _track(line, number):
    """"INSTRUMENT VOLUME PAN: BARS", where "%" repeats the last bar."""
    head, notes = line.split(":", 1)
    name, *rest = head.split()
    if name not in instruments and name not in ("drums", "chords", "wind"):
        raise ValueError(f"there is no '{name}'; there are drums, chords, wind, {', '.join(instruments)}")
    volume, pan = [*map(float, rest), 1, 0][:2] if len(rest) != 1 else (float(rest[0]), 0)
    bars = []
    for bar in notes.split("|"):
        bars.append(bars[-1] if bar.split() == ["%"] and bars else bar.split())
    return Track(name, volume, pan, bars, number)


# ---- Playing ----
def perform(score, looping):
    tail = 3 * rate  # samples in which a part's last notes can still be heard
    order = score.order or [""]
    parts = {name: _part(score, score.parts[name], tail) for name in dict.fromkeys(order)}
    mix, at = numpy.zeros((sum(len(parts[name]) - tail for name in order) + (0 if looping else tail), 2)), 0
    for name in order:
        _add(mix, parts[name], at)
        at += len(parts[name]) - tail
    if not looping:
        heard = numpy.flatnonzero(numpy.abs(mix).max(axis=1) > 0.01 * numpy.abs(mix).max())[-1] + 1
        mix = mix[:heard] * numpy.minimum(numpy.arange(heard, 0, -1) / 400, 1)[:, None]
    return mix


def _part(score, tracks, tail):
    """The instruments are made equally loud to the ear, and then multiplied by their volume."""
    bars = max(len(track.bars) for track in tracks)
    mix = numpy.zeros((round(bars * score.beats * 60 / score.tempo * rate) + tail, 2))
    for track, notes in notes_of(score, tracks):
        render = _wind if track.instrument == "wind" else play
        samples = render(track.instrument, notes, len(mix) / rate, score.echo)
        loudest = loudness.moments(samples, rate).max()
        sides = numpy.sqrt([1 - track.pan, 1 + track.pan])
        mix[:len(samples)] += samples * sides * track.volume * 10 ** (-loudest / 20)
    return mix


def notes_of(score, tracks):
    """Of each track that plays: a little early or late, and strong on the beats."""
    feel = random.Random(7)
    bars = max(len(track.bars) for track in tracks)
    harmony = next((track for track in tracks if track.instrument == "chords"), None)
    for track in tracks:
        notes = []
        for start, seconds, sign, chord in [] if track is harmony else _notes(score, track, harmony, bars):
            strength = 100 if start * score.tempo / 60 % 1 < 0.01 else 80
            start += feel.uniform(0, 0.006)
            notes += [Note(start, seconds, pitch, strength + feel.randint(-6, 6), glide)
                      for pitch, glide in _pitches(score, track, sign, chord)]
        if notes:
            yield track, notes


def _notes(score, track, harmony, bars):
    """The start, the length, the sign and the chord of each."""
    found, bar_seconds = [], score.beats * 60 / score.tempo
    for bar in range(bars if score.repeats else len(track.bars)):
        signs = track.bars[bar % len(track.bars)]
        for index, sign in enumerate(signs):
            start = bar_seconds * (bar + index / len(signs))
            seconds = bar_seconds / len(signs)
            if len(signs) in (8, 16):  # swing delays the notes between two beats, the one in the middle most
                place_in_beat = index * score.beats / len(signs) % 1
                start += score.swing * min(place_in_beat, 1 - place_in_beat) * bar_seconds / score.beats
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
    """The notes for one sign, as pitches with the half-tones by which they glide."""
    try:
        if track.instrument == "drums":
            return [(drums[drum], 0) for drum in sign]
        if sign == "x" or re.fullmatch(r"\d+", sign):
            tones = _chord(chord, instruments[track.instrument].octave)
            if sign == "x":  # all tones of the chord, in the same octave, so that the next chord is close
                lowest = 12 * (instruments[track.instrument].octave + 1)
                return [(lowest + tone % 12, 0) for tone in tones]
            rounds, tone = divmod(int(sign) - 1, len(tones))
            return [(tones[tone] + 12 * rounds, 0)]
        pairs = [note.partition(">") for note in sign.split("+")]
        return [(_note(a), _note(b or a) - _note(a)) for a, _, b in pairs]
    except (ValueError, KeyError, TypeError, AttributeError):
        raise Problem(score.file, track.line, f"'{sign}' is no note of {track.instrument}") from None


def _note(text):
    letter, shift, octave = re.fullmatch(r"([a-g])([#b]?)(-?\d)", text).groups()
    return steps[letter] + {"": 0, "#": 1, "b": -1}[shift] + 12 * int(octave) + 12


def _chord(name, octave):
    letter, shift, kind = re.fullmatch(r"([A-G])([#b]?)(.*)", name).groups()
    root = steps[letter.lower()] + {"": 0, "#": 1, "b": -1}[shift] + 12 * octave + 12
    return [root + step for step in chords[kind]]


def _wind(_, notes, seconds, echo):
    """Noise around a pitch, which no instrument of the sound font can play."""
    out = numpy.zeros((int(seconds * rate), 2))
    noise = numpy.random.default_rng(5).normal(size=len(out))
    for note in notes:
        time = numpy.arange(int((note.length + 0.1) * rate)) / rate
        pitch = note.pitch + note.glide * numpy.minimum(time / note.length, 1)
        phase = 2 * numpy.pi * numpy.cumsum(440 * 2 ** ((pitch - 69) / 12)) / rate
        swell = numpy.minimum(time / 0.03, 1) * numpy.clip((time[-1] - time) / 0.1, 0, 1)
        soft = numpy.convolve(noise[:len(time)], numpy.hanning(60), "same")
        _add(out, (soft * numpy.sin(phase) * swell)[:, None], int(note.start * rate))
    return out


def _add(mix, wave, place):
    """What is longer than the mix, a loop, goes on at its beginning."""
    while len(wave):
        place %= len(mix)
        fits = min(len(wave), len(mix) - place)
        mix[place:place + fits] += wave[:fits]
        wave, place = wave[fits:], place + fits
