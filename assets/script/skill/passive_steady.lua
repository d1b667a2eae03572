-- Cannot be stunned, frozen, put to sleep or slowed.
function STARTUP()
    immunityToStun()
    addImmunity(own, SPEED_DOWN)
end
