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
speak("물구나무를 서서 밥을 먹으면 힘이 팔로 간다네.")
choice("해 본다", "그냥 먹는다")
if getChoiceResult() == 1 then
    setCharacter(L, 0, sadA)
    setSpeaker(L)
    speak("국은… 무리였어요. 팔은 정말 뻐근하네요.")
else
    setCharacter(R, 200401, relaxA)
    setSpeaker(R)
    speak("잘했네. 남의 말을 거르는 것도 수행이지. …진짜일세.")
end
reward(getChoiceResult())
statusChange(fin)
