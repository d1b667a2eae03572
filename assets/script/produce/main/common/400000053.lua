-- Doriro's doubtful advice.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setCharacter(R, 200401, smileA)
setSpeaker(R)
speak("물구나무서서 밥을 먹으면 힘이 전부 팔로 간다고!")
choice("해 본다", "그냥 먹는다")
if getChoiceResult() == 1 then
    setCharacter(L, 0, sadA)
    setSpeaker(L)
    speak("국은… 무리였어요. 팔은 정말 뻐근하네요.")
else
    setCharacter(R, 200401, relaxA)
    setSpeaker(R)
    speak("잘했어! 남의 말을 걸러 듣는 것도 수행이야. …진짜라니까악!")
end
reward(getChoiceResult())
statusChange(fin)
