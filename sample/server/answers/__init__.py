"""What the server answers: a function for each request, found by its path. Every file of this folder is read.

A function gets the player and what was sent, and gives the fields of the answer. `Refusal` undoes what it did.
"""

import importlib
import pkgutil

from answers.table import all, orders, pages, reminders, revocations, without_session  # noqa: F401

for module in pkgutil.iter_modules(__path__):
    importlib.import_module(f"answers.{module.name}")
