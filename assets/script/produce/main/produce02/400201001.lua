-- The first day of the limit course.

title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("여기는 쇠를 벼리는 마을일세. 사람도 같은 식으로 벼리지.")
setCharacter(L, 0, surprisedA)
setSpeaker(L)
speak("설마 두드리나요?")
setCharacter(R, 200401, smileA)
setSpeaker(R)
speak("달구기부터 하네.")
reward(1)
statusChange(fin)
