-- An injury.

setBg(bg_hospital)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

if injure() == 1 then
    narrate("뚝. 들려서는 안 될 소리가 났다.")
    setCharacter(L, 0, sadA)
    setSpeaker(L)
    speak("으윽… 몸이 그만하라고 할 때 들을걸.")
else
    setCharacter(L, 0, surprisedA)
    setSpeaker(L)
    speak("아얏! 발목이 돌아갔어.")
    narrate("큰 부상은 아니다. 그래도 오늘 수행은 여기까지다.")
end
