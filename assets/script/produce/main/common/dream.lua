-- The main character's dream, on the second day.

setBg(bg_room)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("어릴 적 꿈을 꾸었다. 투기장 맨 뒷줄에서 까치발을 들던 날.")
setSpeaker(L)
speak("이번에는 내가 저 한가운데에 설 거야.")
reward(1)
statusChange(fin)
