"""The grounds of the decks before a championship battle."""
from painter import Painter, darker

for side, color in (("player", "#2d6f9f"), ("enemy", "#a8403c")):
    p = Painter(312, 94)
    p.box(1, 1, 311, 93, color, 10, 1.2)
    p.box(5, 61, 307, 90, darker(color, 0.55), 7, 0)
    p.save(f"2d/eventBase/championship/battleTop/championship_battle_bg_{side}Deck.png")
