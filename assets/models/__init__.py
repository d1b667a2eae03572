"""The game's 3D files. `vectors`, `files` and `shapes` are the tools; every module with a `make()` writes files with them.

Units: y is up, the ground is y = 0, a figure looks along +z with its left at +x, and a person is about 160 tall.
"""
