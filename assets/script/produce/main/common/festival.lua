-- A story of the lantern festival.

setBg(bg_plaza)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("축제의 등불마다 소원이 하나씩 매달려 있다.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("「내년에도 다 같이.」 …내 것만 쓴 줄 알았는데 옆에도 있네.")
reward(1)
statusChange(fin)
