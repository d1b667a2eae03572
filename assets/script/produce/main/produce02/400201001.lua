-- The first day of the limit course.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("여기는 쇠를 벼리는 마을이야. 사람도 똑같이 벼린다까악!")
setCharacter(L, 0, surprisedA)
setSpeaker(L)
speak("설마 두드리나요?")
setCharacter(R, 200401, smileA)
setSpeaker(R)
speak("일단 달구기부터 할 거야. 넌 어떤 불이 좋아?")
choice("단숨에 타는 불", "오래가는 불")
local isQuick = getChoiceResult() == 1
speak(isQuick and "성급한 쇠네까악! 그럼 뭐가 되고 싶어?" or "끈기 있는 쇠네까악! 그럼 뭐가 되고 싶어?")
choice("날카로운 칼", "단단한 방패")
local shape = getChoiceResult() == 1 and "칼이라" or "방패라"
speak((isQuick and "센 불" or "은근한 불") .. "에 벼린 " .. shape .. "… 기대할게까악!")
reward(1)
statusChange(fin)
