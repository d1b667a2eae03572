-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 103902, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 103902, smileA)
setSpeaker(R)
speak("전설이라 부르지 마라. 나이 들어 보인다.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
