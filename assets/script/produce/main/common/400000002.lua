-- A rest. The sleep itself gives the fitness, so there is no reward.

setBg(bg_room)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

setCharacter(L, 0, relaxA)
setSpeaker(L)
speak(getFitnessValue() < 30 and "더는 한 발짝도 못 걷겠어…" or "쉬는 것도 수행이랬지. 오늘은 일찍 자자.")
local kind = sleep()
if kind == 1 then
    narrate("꿈도 없이 잤다. 몸이 깃털처럼 가볍다.")
elseif kind == 2 then
    narrate("새소리에 눈을 떴다. 피로가 풀렸다.")
else
    narrate("옆방의 코 고는 소리를 삼백까지 세었다.")
end
