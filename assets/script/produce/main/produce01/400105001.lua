-- After a training with Toban, in the early days.

setBg(bg_training)
title()
setCharacter(R, 100401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("…물 마셔라. 네 것도 떠 왔다.")
reward(1)
