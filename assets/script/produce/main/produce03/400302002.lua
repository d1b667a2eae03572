-- Only under the rainbow.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

setCharacter(L, 0, relaxA)
setSpeaker(L)
speak("구름은 보기보다 단단하고, 생각보다 따뜻하네.")
reward(1)
statusChange(fin)
