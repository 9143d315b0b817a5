"""content/sounds/voices.txt: what the characters say, babbled syllable by syllable, each in a voice of their own.

`voice 02 pitch=215 speed=6` begins a character, then each line has a number and a text in kana: the voice is called
02_NN. Speed counts syllables a second.
"""
import re
import unicodedata

import numpy

from .build import Job
from .problem import Problem
from .sounds import encode, rate

# A vowel is three resonances of the mouth. The consonant before it is a hiss around a pitch, a hum, or a stop.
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
        words = re.sub(r"(^|\s)#(\s.*|$)", "", line).split()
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
    random = numpy.random.default_rng(sum(map(ord, text)))
    rising = 1.25 if text.endswith("？") else 1
    pieces, last = [], len(sounds) - 1
    for index, (consonant, vowel, length) in enumerate(sounds):
        melody = random.uniform(0.94, 1.12) * (1.06 - 0.12 * index / max(last, 1))
        end = rising if index == last else random.uniform(0.97, 1.03)
        pieces.append(_syllable(consonant, vowel, length / speed, pitch * melody, pitch * melody * end))
    samples = numpy.concatenate(pieces)
    return {name: encode(numpy.stack([samples, samples], 1) * (0.6 / numpy.abs(samples).max()), file, line)}


def _syllables(text):
    found = []
    for sign in unicodedata.normalize("NFKD", unicodedata.normalize("NFKC", text)):
        if 0x30A1 <= ord(sign) <= 0x30F6:
            sign = chr(ord(sign) - 0x60)  # katakana to hiragana
        if sign in syllables:
            found.append([*syllables[sign], 1])
        elif sign == "\u3099" and found:  # turns a hiss into a soft beginning
            found[-1][0] = "r"
        elif sign in small and found:
            found[-1][1] = small[sign]
        elif sign in "ー〜" and found:
            found[-1][2] += 0.8
        elif sign in "っ、。…":
            found.append(["", "", 0.6])
    return found


def _syllable(consonant, vowel, seconds, start, end):
    length = int(seconds * rate)
    time = numpy.arange(length) / rate
    wave = numpy.zeros(length)
    phase = 2 * numpy.pi * numpy.cumsum(start + (end - start) * time / seconds) / rate
    if vowel:
        for times in range(1, int(5000 / start)):
            loud = sum(strength / (1 + ((times * start - peak) / width) ** 2)
                       for peak, width, strength in zip(vowels[vowel], (90, 130, 200), (1, 0.6, 0.25)))
            wave += loud * numpy.sin(times * phase)
    elif consonant:
        wave += 0.5 * numpy.sin(phase) + 0.15 * numpy.sin(2 * phase)
    softly = 0.03 if consonant in ("m", "n", "r", "w", "y") else 0.012
    wave *= numpy.minimum(time / softly, 1) * numpy.minimum((seconds - time) / 0.035, 1)
    if consonant in consonants:
        center, hiss = consonants[consonant]
        noise = numpy.random.default_rng(1).normal(size=length) * numpy.sin(2 * numpy.pi * center * time)
        wave = wave * numpy.clip((time - hiss) / 0.01, 0, 1) + 0.18 * noise * numpy.exp(-time / (hiss * 0.5))
    return wave
