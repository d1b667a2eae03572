-- A day with this companion.

setBg(bg_training)
title()
setCharacter(R, 103902, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("쉿. 반죽이 부푸는 중이다. 송곳니로 불리던 때보다 떨리는군.")
choice("반죽을 돕는다", "첫 빵을 맛본다")
if getChoiceResult() == 1 then
    setCharacter(R, 103902, smileA)
    speak("손목이 좋군. 싸움꾼으로 두기 아깝다.")
else
    setCharacter(R, 103902, smileA)
    setSpeaker(R)
    speak("…맛있다고? 우승보다 기쁘군.")
end
reward(getChoiceResult())
statusChange(fin)
