-- The first day of the limit course.

setBg(bg_training)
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
speak("달구기부터 하네. 자네는 어떤 불이 좋은가?")
choice("단숨에 타는 불", "오래가는 불")
local isQuick = getChoiceResult() == 1
speak(isQuick and "성급한 쇠로군. 그럼 무엇이 되고 싶은가?" or "끈기 있는 쇠로군. 그럼 무엇이 되고 싶은가?")
choice("날카로운 칼", "단단한 방패")
local shape = getChoiceResult() == 1 and "칼" or "방패"
speak((isQuick and "센 불" or "은근한 불") .. "에 벼린 " .. shape .. "라. 기대하겠네.")
reward(1)
statusChange(fin)
