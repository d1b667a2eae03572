-- Every later training with the master. It may wake the fighting spirit.

setBg(bg_training)
title()
setCharacter(R, 201001, normalA)
animateCharacter(R, fadeIn)
startAnimation()

local kind = masterCooltimeEventType()
if kind == 2 then
    setCharacter(R, 201001, surprisedA)
    setSpeaker(R)
    speak("그 눈이다! 식기 전에 두드려라!")
    narrate("가슴속에서 투지가 타오른다!")
elseif kind == 3 then
    narrate("스승은 타오르는 제자를 말없이 지켜보았다.")
else
    setCharacter(R, 201001, normalA)
    setSpeaker(R)
    speak("백 번 했느냐? 그럼 이제 한 번을 제대로 해라.")
end
reward(2)
