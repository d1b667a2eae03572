#!/usr/bin/python3
"""Writes the 3D files below this folder, and the pictures that go with them. Each module of `models/` that has a `make()`
writes its share: adding a background is adding such a file. Real art replaces them file by file, under the same names.

  assets/make_models.py             writes all of them anew
  assets/make_models.py drops ...   only those of these modules

Needs python3-pil and python3-numpy.
"""
import importlib
import pkgutil
import sys

import models


def main(names):
    for name in names or [module.name for module in pkgutil.iter_modules(models.__path__)]:
        try:
            module = importlib.import_module(f"models.{name}")
        except ModuleNotFoundError as error:
            sys.exit(f"make_models: {error}. Install python3-pil and python3-numpy, and run this with /usr/bin/python3")
        if names or hasattr(module, "make"):
            module.make()


if __name__ == "__main__":
    main(sys.argv[1:])
