-- The main character's dream, on the second day.

setBg(bg_room)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("어릴 적 꿈을 꾸었다. 투기장 맨 뒷줄에서 까치발을 들던 날.")
setSpeaker(L)
speak("이번에는 내가 저 한가운데에 설 거야.")
local mornings = {"눈을 뜨니 창밖에 먹구름이 멀다.", "망치 소리에 눈을 떴다.", "눈을 뜨니 언덕에 이슬이 반짝인다."}
if getRouteId() == 1 and mornings[getProdcueId()] then
    narrate(mornings[getProdcueId()])
end
reward(1)
statusChange(fin)
