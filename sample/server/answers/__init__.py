"""What the server answers: a function for each request, found by its path.

A function gets the player and what was sent, and gives the fields of the answer. `Refusal` undoes what it did.
"""

from answers.table import all, without_session  # noqa: F401
from answers import account, arena, battles, belongings, offers, people  # noqa: F401
