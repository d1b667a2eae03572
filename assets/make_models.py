#!/usr/bin/env python3
"""Writes the 3D files below this folder, and the pictures that go with them. Each module of `models/` that has a `make()`
writes its share: adding a background is adding such a file. Real art replaces them file by file, under the same names.

  assets/make_models.py             writes all of them anew
  assets/make_models.py drops ...   only those of these modules
"""
import importlib
import pkgutil
import sys

import models


def main(names):
    for name in names or [module.name for module in pkgutil.iter_modules(models.__path__)]:
        module = importlib.import_module(f"models.{name}")
        if names or hasattr(module, "make"):
            module.make()


if __name__ == "__main__":
    main(sys.argv[1:])
