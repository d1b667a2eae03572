-- Stars from the roof.

setBg(bg_villageNight)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("지붕에 누우니 별이 쏟아질 듯하다.")
setCharacter(L, 0, relaxA)
setSpeaker(L)
speak("저 별도 처음엔 작은 불씨였을까.")
reward(1)
statusChange(fin)
