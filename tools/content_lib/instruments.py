"""Plays notes on the instruments of a sound font, with FluidSynth's library."""
import ctypes
import functools
import os
from typing import NamedTuple

import numpy

# CMake sets SOUND_FONT. Started by hand, the tool looks where Debian installs the file.
font = os.environ.get("SOUND_FONT", "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3")
rate = 32000  # samples a second


class Instrument(NamedTuple):
    program: int  # its number in General MIDI, which every sound font has
    octave: int  # in which it plays the tones of a chord
    ring: float = 0  # seconds in which a note can be heard after its end


instruments = {
    "marimba": Instrument(12, 4, ring=0.8),
    "vibraphone": Instrument(11, 4, ring=1.5),
    "bell": Instrument(8, 5, ring=1.5),  # a celesta: a glockenspiel would sound much higher than its notes
    "musicbox": Instrument(10, 5, ring=1.5),
    "guitar": Instrument(24, 3, ring=0.4),
    "piano": Instrument(0, 4, ring=0.1),
    "harp": Instrument(46, 4, ring=1.5),
    "accordion": Instrument(21, 4),
    "organ": Instrument(16, 4),
    "flute": Instrument(73, 5),
    "whistle": Instrument(78, 6),
    "clarinet": Instrument(71, 4),
    "brass": Instrument(61, 4),
    "horn": Instrument(60, 3),
    "strings": Instrument(48, 4),
    "plucked": Instrument(45, 4, ring=0.4),
    "trembling": Instrument(44, 4),
    "cello": Instrument(42, 2),
    "choir": Instrument(52, 4),
    "bass": Instrument(33, 2, ring=0.05),  # a bass guitar: a phone's speaker cannot play a double bass's low tones
    "rockbass": Instrument(34, 2, ring=0.05),
    "timpani": Instrument(47, 2, ring=1.5),
    "buzz": Instrument(80, 3),
}
# Kick, snare, closed and open hi-hat, clap, two wood blocks, two toms, crash and ride cymbal, tambourine, shaker,
# triangle, and a large drum.
drums = {"k": 36, "s": 38, "h": 42, "o": 46, "c": 39, "w": 76, "v": 77, "t": 45, "m": 41, "y": 49, "r": 51, "j": 54,
         "a": 70, "i": 81, "b": 35}
_drum_channel, _channel = 9, 0


class Note(NamedTuple):
    start: float  # in seconds
    length: float  # in seconds
    pitch: int  # in half-tones as in MIDI, where 60 is the middle C
    strength: int  # 1 to 127
    glide: int = 0  # half-tones by which the pitch changes until the end


def play(name, notes, seconds, echo):
    """Stereo samples for this many seconds. `echo` is that of a hall, from 0 to 1."""
    fluid, synth = _synth()
    channel = _drum_channel if name == "drums" else _channel
    events = []  # each: the time, the order among events at the same time, the function, and its arguments
    for note in notes:
        ring = 0 if name == "drums" else instruments[name].ring
        events.append((note.start, 2, fluid.fluid_synth_noteon, (channel, note.pitch, note.strength)))
        events.append((note.start + note.length * 0.97 + ring, 0, fluid.fluid_synth_noteoff, (channel, note.pitch)))
        for part in range(33 if note.glide else 0):
            bend = 8192 + int(8191 * note.glide / _widest_glide * part / 32)
            events.append((note.start + note.length * part / 32, 1, fluid.fluid_synth_pitch_bend, (channel, bend)))
        if note.glide:
            events.append((note.start + note.length + ring, 1, fluid.fluid_synth_pitch_bend, (channel, 8192)))

    fluid.fluid_synth_system_reset(synth)
    if name != "drums":
        _keep(fluid, synth, instruments[name].program)
        fluid.fluid_synth_program_change(synth, channel, instruments[name].program)
    fluid.fluid_synth_pitch_wheel_sens(synth, channel, _widest_glide)
    fluid.fluid_synth_cc(synth, channel, _reverb, int(echo * 127))
    out = numpy.zeros((int(seconds * rate), 2), "float32")
    done = 0
    for when, _, function, arguments in sorted(events, key=lambda event: event[:2]) + [(seconds, 0, None, ())]:
        until = min(int(when * rate), len(out))
        if until > done:
            place = out[done:].ctypes.data_as(ctypes.c_void_p)
            fluid.fluid_synth_write_float(synth, until - done, place, 0, 2, place, 1, 2)
            done = until
        if function:
            function(synth, *arguments)
    return out.astype(float)


_widest_glide, _reverb = 24, 91


def use_new_synthesizer():
    """Call this before each sound: with the echo of the last one, the same notes would sound different in each build."""
    fluid, used = _synth()
    _synth.cache_clear()
    _synth()  # quick as long as the old synthesizer still has the samples in memory
    fluid.delete_fluid_synth(used)


@functools.cache
def _synth():
    """One for all notes of a sound, as creating it takes a while."""
    fluid = ctypes.CDLL("libfluidsynth.so.3")
    fluid.fluid_set_log_function(2, None, None)  # no warnings about sound cards, as none is used
    fluid.new_fluid_settings.restype = fluid.new_fluid_synth.restype = ctypes.c_void_p
    settings = ctypes.c_void_p(fluid.new_fluid_settings())
    fluid.fluid_settings_setnum(settings, b"synth.sample-rate", ctypes.c_double(rate))
    fluid.fluid_settings_setint(settings, b"synth.dynamic-sample-loading", 1)
    fluid.fluid_settings_setint(settings, b"synth.chorus.active", 0)
    synth = ctypes.c_void_p(fluid.new_fluid_synth(settings))
    if fluid.fluid_synth_sfload(synth, os.fsencode(font), 1) < 0:
        raise OSError(f"{font} is no sound font")
    _keep(fluid, synth, 0)  # a reset selects the piano and the drums
    _keep(fluid, synth, 0, bank=128)
    return fluid, synth


def _keep(fluid, synth, program, bank=0):
    """Otherwise an instrument's samples would be unpacked each time that it is selected."""
    fluid.fluid_synth_pin_preset(synth, 1, bank, program)  # of the first font
