all, without_session = {}, {}


def answers(*paths, session=True):
    """Marks the function for these requests. Without a session it gets the world in place of a player."""

    def add(function):
        for path in paths:
            path = path.strip("/")  # the game is not of one mind about slashes at the ends
            all[path] = function
            if not session:
                without_session[path] = function
        return function

    return add
