-- Cooking for everybody. It may come again.

setBg(bg_room)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("오늘은 저녁밥 당번이다.")
choice("고기를 듬뿍", "모두의 입맛대로")
if getChoiceResult() == 1 then
    setCharacter(L, 0, smileA)
    setSpeaker(L)
    speak("간을 보다가 배가 불러 버렸어.")
else
    narrate("냄비가 바닥까지 비었다. 다들 눈빛이 다정하다.")
    local serin = 1001
    if isMainCharacterGroupId(serin) then
        narrate("새벽마다 아침을 짓던 솜씨가 어디 가지 않았다.")
    elseif isCharacterInParty(serin) then
        narrate("세린이 말없이 세 번째 그릇을 내밀었다.")
        addTargetEvaluation(serin, 5)
    end
end
reward(getChoiceResult())
