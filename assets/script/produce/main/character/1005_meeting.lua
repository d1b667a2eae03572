-- The first meeting with this companion.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 100501, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 100501, smileA)
setSpeaker(R)
speak("안녕! 나 벌써 세 바퀴 돌고 왔어!")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("잘 부탁해. 끝까지 같이 가자.")
reward(1)
statusChange(fin)
