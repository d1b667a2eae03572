-- A match is lost.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(L, 0, sadA)
setSpeaker(L)
speak("한 걸음이 모자랐어.")
if getEnemyLeaderCharacterId() == 100201 then
    speak("루칸의 방패에는 흠집 하나 못 냈어.")
end
setSpeaker(R)
speak("딱 한 걸음이라는 걸 알았잖아. 그럼 오늘은 남는 장사야까악!")
reward(1)
