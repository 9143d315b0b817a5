"""Makes particle/NAME.plist from each content/particles/NAME.txt: how sparks, hearts or confetti fly."""
import plistlib

from . import palette
from .job import Job
from .pictures import Orders
from .problem import Problem
from .source import without_comment

# Each setting's name in the text, and its names in the property list. "size 8 > 2": the size is 8 when a particle
# appears, and 2 when it disappears.
numbers = {"life": ["particleLifespan"], "angle": ["angle"], "speed": ["speed"], "pull": ["radialAcceleration"],
           "swirl": ["tangentialAcceleration"], "size": ["startParticleSize", "finishParticleSize"],
           "turn": ["rotationStart", "rotationEnd"], "area": ["sourcePositionx", "sourcePositiony"]}
strays = {"radialAcceleration": "radialAccelVariance", "tangentialAcceleration": "tangentialAccelVariance",
          "sourcePositionx": "sourcePositionVariancex", "sourcePositiony": "sourcePositionVariancey"}


def plan(content, problems):
    orders = Orders(content, problems)
    for path in sorted((content / "particles").glob("*.txt")):
        lines = [orders.fill(path, number, line) for number, line in enumerate(path.read_text().splitlines(), 1)]
        name = f"particle/{path.stem}.plist"
        yield Job(name, particles, (name, str(path), tuple(lines), palette.colors()))
    yield from orders.jobs.values()


def particles(name, file, lines, colors):
    table = {"duration": -1.0, "maxParticles": 30, "emitterType": 0, "positionType": 0, "blendFuncSource": 1,
             "blendFuncDestination": 771}
    for number, line in enumerate(lines, 1):
        words = without_comment(line).replace(">", " ").split()
        try:
            if words:
                table |= _rule(words[0], words[1:], dict(colors))
        except (KeyError, ValueError, IndexError) as error:
            raise Problem(file, number, f"'{line}' is no rule: {error}") from None
    return {name: plistlib.dumps(table)}


def _rule(name, values, colors):
    match name:
        case "picture":
            return {"textureFileName": values[0]}
        case "most":
            return {"maxParticles": int(values[0])}
        case "lasts":  # seconds; without it the particles never end
            return {"duration": float(values[0])}
        case "carried":  # along with their node; otherwise the particles stay behind
            return {"positionType": 1}
        case "shining":  # they brighten what is behind them
            return {"blendFuncDestination": 1}
        case "gravity":
            return {"gravityx": float(values[0]), "gravityy": float(values[1])}
        case "color":
            return _color("startColor", values[0], colors) | _color("finishColor", values[-1], colors)
    found = {}
    for key, value in zip(numbers[name], values * 2):
        middle, _, stray = value.partition("~")
        found[key], found[strays.get(key, key + "Variance")] = float(middle), float(stray or 0)
    return found


def _color(key, text, colors):
    color, _, alpha = text.partition("/")
    red, green, blue = bytes.fromhex(colors[color][1:])
    return {key + part: value / 255 for part, value in
            (("Red", red), ("Green", green), ("Blue", blue), ("Alpha", int(alpha or 255)))}
