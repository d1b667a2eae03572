-- Neither burns nor is poisoned, and cannot be taunted.
function STARTUP()
    immunityToDamage()
    immunityToUnit(PROVOKE)
end
