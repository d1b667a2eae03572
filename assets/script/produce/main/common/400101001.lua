-- The first day of the storm course.

title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 200401, smileA)
setSpeaker(R)
speak("자네가 name인가. 나는 도리로, 조언의 절반은 맞는 사람일세.")
setCharacter(R, 200401, normalA)
speak("여덟 날마다 시합이 있네. 지치면 다치니 쉴 줄도 알아야 해.")
setCharacter(L, 0, smileA)
setSpeaker(L)
speak("나머지 절반은 제가 알아서 할게요!")
reward(1)
statusChange(fin)
