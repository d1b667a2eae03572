-- A companion's trick. The training has drawn what it gives.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("수행이 끝나자 동료가 슬쩍 소매를 잡아끌었다.")
if isTrick() then
    setCharacter(L, 0, surprisedA)
    setSpeaker(L)
    speak("거기서 힘을 빼는 거였구나! 기술이 한결 쉬워지겠어.")
    if isMaxSkillDiscountLevel(n) then
        narrate("이 비법은 이제 더 배울 것이 없다.")
    end
else
    setCharacter(L, 0, smileA)
    setSpeaker(L)
    speak("요령이라더니 그냥 한 판 더잖아! …그래도 남는 건 있네.")
end
