-- Every later training with the master. It may wake the fighting spirit.

setBg(bg_training)
title()
setCharacter(R, 201101, normalA)
animateCharacter(R, fadeIn)
startAnimation()

local kind = masterCooltimeEventType()
if kind == 2 then
    setCharacter(R, 201101, surprisedA)
    setSpeaker(R)
    speak("어머, 끓기 시작했네요. 지금이에요!")
    narrate("가슴속에서 투지가 타오른다!")
elseif kind == 3 then
    narrate("스승은 타오르는 제자를 말없이 지켜보았다.")
else
    setCharacter(R, 201101, normalA)
    setSpeaker(R)
    speak("서두르면 찻물도 마음도 넘친답니다.")
end
reward(2)
