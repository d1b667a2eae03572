-- The camp's fire.

setBg(bg_forest)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("모닥불 둘레에서 저마다 수행을 시작한 까닭을 털어놓았다.")
setCharacter(L, 0, relaxA)
setSpeaker(L)
speak("다들 잘난 줄만 알았는데, 똑같이 겁이 났었구나.")
reward(1)
statusChange(fin)
