-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 100601, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("약이 쓰다고 아무도 안 먹어서 꿀을 탔더니, 안 아픈 사람이 줄을 서요.")
choice("줄을 정리한다", "나도 줄을 선다")
if getChoiceResult() == 1 then
    setCharacter(R, 100601, smileA)
    speak("덕분에 살았어요. 목소리가 크시네요.")
else
    setCharacter(R, 100601, smileA)
    setSpeaker(R)
    speak("…정말. 한 숟갈만이에요.")
end
reward(getChoiceResult())
statusChange(fin)
