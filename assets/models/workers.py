"""Spreads slow drawing over the machine's cores."""
import multiprocessing


def in_parallel(function, calls):
    with multiprocessing.Pool() as pool:
        pool.starmap(function, calls, chunksize=1)
