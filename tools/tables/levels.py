"""The curve of the game: what a shopkeeper level takes, and what things cost at that level."""
from table import smooth

LAST = 50

# The first shopkeeper level of each tier of equipment, from tier 1 on.
TIERS = [1, 3, 6, 9, 12, 16, 20, 24, 28, 32]


def experience_for(level):
    """The way from this level to the next."""
    return smooth(50 * 1.3 ** (level - 1) if level < 30 else 50 * 1.3 ** 29 * 1.16 ** (level - 30))


def cost(level, weight=1.0):
    """Gold for something that a shopkeeper of this level saves for."""
    return smooth(4 * weight * experience_for(level))


def gems(gold):
    """What a price in gold is in gems."""
    return max(5, smooth(1.1 * gold ** 0.45))


def wait(level, weight=1.0):
    """Seconds that work on the shop takes at this level: half a minute at first, a day in the end."""
    return smooth(min(86400, 30 * weight * 1.27 ** (level - 1)))
