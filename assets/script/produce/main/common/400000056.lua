-- Stars from the roof.

setBg(bg_villageNight)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("지붕에 누우니 별이 쏟아질 듯하다.")
setCharacter(L, 0, relaxA)
setSpeaker(L)
local beginnings = {[fire] = "불씨", [water] = "물방울", [wind] = "산들바람", [earth] = "조약돌"}
speak("저 별도 처음엔 작은 " .. (beginnings[mainCharacterElement()] or "빛") .. " 하나였을까.")
if hasEventCharacterGroup(1002) then
    narrate("루칸이 담요를 던져 주고 옆에 누웠다.")
    addCharacterBonus(100201)
end
reward(1)
statusChange(fin)
