-- The weather ends. Who has not crossed the bridge still gets the drops.

setBg(bg_meadow)
title()
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("결승의 땅에는 언덕의 날씨가 닿지 않네. 하늘에 인사해 두게.")
local place = getRainbowTurn()
if place > 1 and place <= 9 then
    narrate("다리 위에서 모은 물방울이 마지막으로 빛난다.")
    rewardRainbow()
end
finishRainbowWeather()
statusChange(fin)
