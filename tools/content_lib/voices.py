"""Makes the characters' voices from content/sounds/voices.txt. They babble the syllables of a text, and each character has a
pitch and a speed.

A line `voice 02 pitch=215 speed=6` begins the texts of character 02. The speed is in syllables a second. Each line after it has a number
and a text in kana: text 13 is stored as 02_13.
"""
import re
import unicodedata

import numpy

from .instruments import rate
from .job import Job
from .problem import Problem
from .sounds import encode, levelled
from .source import without_comment

# Each vowel has three frequencies in Hz that the mouth makes stronger. Some consonants are a hiss, with a frequency in
# Hz and a length in seconds; the others only make the voice softer.
vowels = {"a": (850, 1400, 2900), "i": (330, 2600, 3400), "u": (380, 1300, 2700), "e": (560, 2200, 3000),
          "o": (560, 950, 2800)}
consonants = {"k": (2200, 0.03), "s": (5500, 0.07), "t": (4000, 0.03), "h": (1500, 0.05), "p": (900, 0.02)}
rows = ("あいうえお", "kかきくけこ", "sさしすせそ", "tたちつてと", "nなにぬねの", "hはひふへほ", "mまみむめも", "yや ゆ よ", "rらりるれろ", "wわ   を")
syllables = {sign: (row[0] if row[0].isascii() else "", vowel)
             for row in rows for sign, vowel in zip(row.lstrip("kstnhmyrw"), "aiueo") if sign != " "} | {"ん": ("n", "")}
small = {"ゃ": "a", "ゅ": "u", "ょ": "o", "ぁ": "a", "ぃ": "i", "ぅ": "u", "ぇ": "e", "ぉ": "o"}


def plan(content, problems):
    path, who, how = content / "sounds/voices.txt", None, {}
    for number, line in enumerate(path.read_text().splitlines() if path.exists() else (), 1):
        words = without_comment(line).split()
        if words[:1] == ["voice"] and len(words) > 1:
            who, how = words[1], dict(word.split("=") for word in words[2:])
        elif words and (who is None or len(words) != 2):
            problems.append(Problem(path, number, "expected a number and a text without blanks, after a line like "
                                                  "'voice 02 pitch=215 speed=6'"))
        elif words:
            name, pitch, speed = f"tmp/cc/{who}_{words[0]}.png", float(how.get("pitch", 250)), float(how.get("speed", 7))
            yield Job(name, voice, (name, str(path), number, words[1], pitch, speed))


def voice(name, file, line, text, pitch, speed):
    sounds = _syllables(text)
    if not sounds:
        raise Problem(file, line, f"'{text}' has no kana to speak")
    samples = _speak(sounds, pitch, speed, numpy.random.default_rng(sum(map(ord, text))), text.endswith("？"))
    return {name: encode(levelled(numpy.stack([samples, samples], 1), 1.1), file, line)}


def _syllables(text):
    found = []
    for sign in unicodedata.normalize("NFKD", unicodedata.normalize("NFKC", text)):
        if 0x30A1 <= ord(sign) <= 0x30F6:
            sign = chr(ord(sign) - 0x60)  # katakana to hiragana
        if sign in syllables:
            found.append([*syllables[sign], 1])
        elif sign == "\u3099" and found:  # turns k into g, no hiss but a soft consonant such as r
            found[-1][0] = "r"
        elif sign == "\u309a" and found:
            found[-1][0] = "p"
        elif sign in small and found:
            found[-1][1] = small[sign]
        elif sign in "ー〜" and found:
            found[-1][2] += 0.8
        elif sign in "っ、。…":
            found.append(["", "", 0.6])
    return found


def _speak(sounds, pitch, speed, random, rises):
    """A text without a pause: vowels that change gradually, interrupted by consonants."""
    lengths = [int(length / speed * rate) for _, _, length in sounds]
    time = numpy.arange(sum(lengths)) / rate
    loudness, hisses = _consonants(sounds, lengths, time, random)
    melody = _melody(len(sounds), lengths, time, random, rises) * pitch
    return _vowels(sounds, lengths, time, melody, random) * loudness + hisses


def _consonants(sounds, lengths, time, random):
    """The loudness of the voice at each moment, and the hisses of the consonants. Syllables become softer towards their end,
    and a consonant interrupts the voice or makes it softer."""
    loudness = numpy.concatenate([(1 if vowel else 0.4 if consonant else 0) * numpy.linspace(1, 0.5, length)
                                  for (consonant, vowel, _), length in zip(sounds, lengths)])
    hisses = 0
    for (consonant, vowel, _), start in zip(sounds, numpy.cumsum([0, *lengths]) / rate):
        if consonant in consonants:
            center, duration = consonants[consonant]
            since = numpy.maximum(time - start, 0)
            loudness = numpy.where((time >= start) & (since < duration), 0, loudness)
            noise = random.normal(size=len(time)) * numpy.sin(2 * numpy.pi * center * time)
            fading = numpy.minimum(since / 0.004, 1) * numpy.exp(-since / (duration * 0.5))  # 0 before it begins
            hisses += 0.25 * noise * fading
        elif consonant and vowel:
            loudness = numpy.where((time >= start) & (time < start + 0.03), 0.35, loudness)
    loudness[:400] = loudness[-600:] = 0  # otherwise there would be a click
    return _glide(loudness, 0.025), hisses


def _melody(count, lengths, time, random, rises):
    """The pitch at each moment, as a factor. It differs a little between syllables, falls towards the end, except in a
    question, and wavers as a real voice does."""
    heights = [random.uniform(0.94, 1.1) * (1.08 - 0.16 * place / count) for place in range(count)]
    if rises:
        heights[-1] *= 1.3
    moments = numpy.arange(0, time[-1] + 0.06, 0.06)
    wavering = numpy.interp(time, moments, random.normal(0, 0.01, len(moments)))
    return _glide(numpy.repeat(heights, lengths), 0.09) * (1 + 0.006 * numpy.sin(2 * numpy.pi * 5.5 * time) + wavering)


def _vowels(sounds, lengths, time, pitch, random):
    """The overtones of the voice, and breath. Both are strong near a vowel's three frequencies, by which the ear recognises
    it."""
    mouths = [vowels.get(vowel, (280, 1100, 2400)) for _, vowel, _ in sounds]
    peaks = [_glide(numpy.repeat([mouth[index] for mouth in mouths], lengths), 0.05) for index in range(3)]
    parts = (1, 0.5, 0.25)
    turn, overtone, wave = numpy.exp(2j * numpy.pi * numpy.cumsum(pitch) / rate), 1, 0
    some = slice(None, None, 64)  # the mouth moves slowly, so every 64th sample is enough
    for number in range(1, int(7000 / pitch.min())):
        tone = number * pitch[some]
        strength = sum(part / (1 + ((tone - peak[some]) / (width + 0.35 * pitch[some])) ** 2)
                       for peak, width, part in zip(peaks, (90, 130, 200), parts))
        overtone = overtone * turn
        strength = numpy.interp(time, time[some], strength / (1 + (tone / 3500) ** 2))
        wave = wave + strength * (overtone * numpy.exp(1j * number * number)).imag
    for peak, part in zip(peaks, parts):
        breath = _glide(random.normal(size=len(time)), 0.006)  # becomes a breath around the peak's frequency
        wave += part * breath * numpy.sin(2 * numpy.pi * numpy.cumsum(peak) / rate)
    return wave


def _glide(steps, seconds):
    """Replaces each value twice by the average of the values around it."""
    size = int(seconds * rate / 2)
    for _ in range(2):
        sums = numpy.cumsum(numpy.pad(numpy.asarray(steps, float), (size // 2, size - size // 2), mode="edge"))
        steps = (sums[size:] - sums[:-size]) / size
    return steps
