all, without_session, revocations, reminders, orders, pages, veteran_shares = {}, {}, {}, {}, {}, {}, []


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


def revokes(*paths):
    """Marks the function that takes these requests back when their answer never reached the player. It gets the player."""

    def add(function):
        revocations.update({path.strip("/"): function for path in paths})
        return function

    return add


def reminds_of(*paths):
    """Marks the function that keeps for later what only the answers to these requests tell. It gets the player who has
    missed one."""

    def add(function):
        reminders.update({path.strip("/"): function for path in paths})
        return function

    return add


def veteran(function):
    """Marks a function that gives the veteran what a feature needs. It gets the player, who has the basics of `players`."""
    veteran_shares.append(function)
    return function


def order(word):
    """Marks the function for an order about the player who plays. It gets that player and the order's further words."""

    def add(function):
        orders[word] = function
        return function

    return add


def page(name, head="help.png"):
    """Marks the function that writes the web page with this file name. It gets the world and the address's query. The head is a
    picture of `sample/pages` or one of the game's."""

    def add(function):
        pages[name] = function, head
        return function

    return add
