-- A walk to the hot springs.

setBg(bg_hotSpring)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

setCharacter(L, 0, relaxA)
setSpeaker(L)
speak("하아… 뼈까지 녹는 것 같아.")
narrate("김 너머에서 몽실이 한 마리가 수건을 얹고 같은 소리를 냈다.")
reward(1)
