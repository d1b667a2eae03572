-- The final or the extra battle is won.

setBg(bg_arena)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("우승기가 생각보다 무겁다. 첫날 들던 물통만큼.")
if hasShinraBattle() and getProdcueBattleType() ~= extraMatch then
    setCharacter(L, 0, surprisedA)
    setSpeaker(L)
    speak("…그런데 저 종은 왜 아직도 흔들리지?")
else
    setCharacter(L, 0, smileA)
    setSpeaker(L)
    speak("다들 고마워. 혼자였으면 첫 계단에서 돌아갔을 거야.")
end
reward(1)
