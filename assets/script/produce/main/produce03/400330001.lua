-- The weather ends. Whoever still holds drops is paid for them.

setBg(bg_meadow)
title()
setCharacter(R, 200401, normalA)
animateCharacter(R, fadeIn)
startAnimation()

setSpeaker(R)
speak("결승의 땅에는 언덕의 날씨가 닿지 않아. 하늘한테 인사해 둬까악.")
if getRainbowDrops() > 0 then
    narrate("다리 위에서 모은 물방울이 마지막으로 빛난다.")
    rewardRainbow()
end
finishRainbowWeather()
statusChange(fin)
