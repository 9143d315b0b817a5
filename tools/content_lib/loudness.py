"""Measures how loud a sound seems to the ear, by the standard EBU R128. The unit is LUFS: decibels, of which 0 is the loudest."""
import functools

import numpy

# The standard's two filters, for 48000 samples a second: high tones seem louder to the ear, and low ones softer.
_filters = (((1.53512485958697, -2.69169618940638, 1.19839281085285), (1, -1.69065929318241, 0.73248077421585)),
            ((1, -2, 1), (1, -1.99004745483398, 0.99007225036621)))


def moments(samples, rate, lowest=0):
    """Of each 0.4 seconds, every 0.1 seconds. Shorter sounds count as 0.4 seconds. Frequencies below `lowest` are left
    out."""
    step, steps = rate // 10, 4
    count = max(steps, -(-len(samples) // step))
    blocks = numpy.pad(samples, ((0, count * step - len(samples)), (0, 0))).reshape(count, step, -1)
    heard = _ear(step, rate) * (numpy.fft.rfftfreq(step, 1 / rate) >= lowest)
    power = (numpy.abs(numpy.fft.rfft(blocks, axis=1)) ** 2 * heard[:, None]).sum((1, 2)) * 2 / step ** 2
    return _decibels(numpy.convolve(power, numpy.full(steps, 1 / steps), "valid"))


def whole(samples, rate):
    """Of a whole piece, without silence and the softest moments."""
    found = moments(samples, rate)
    for gate in (lambda: -70, lambda: _mean(found) - 10):
        found = found[found > gate()]
        if not len(found):
            return -numpy.inf
    return _mean(found)


def _mean(found):
    return _decibels(numpy.mean(10 ** ((found + 0.691) / 10)))


def _decibels(power):
    return -0.691 + 10 * numpy.log10(numpy.maximum(power, 1e-12))


@functools.cache
def _ear(size, rate):
    """The factor by which the filters change the power of each frequency."""
    turn = numpy.exp(-2j * numpy.pi * numpy.fft.rfftfreq(size, 1 / rate) / 48000)
    return numpy.prod([abs(numpy.polyval(above[::-1], turn) / numpy.polyval(below[::-1], turn)) ** 2
                       for above, below in _filters], axis=0)
