-- The quarter-final is lost, which ends the run. Whoever still holds drops is paid for them.

setBg(bg_training)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

setCharacter(L, 0, sadA)
setSpeaker(L)
speak("한 걸음이 모자랐어. 이번 수행은 여기까지구나.")
reward(1)
if getRainbowDrops() > 0 then
    -- Else the drops' points would take the place of these.
    runRewardAnimation()
    narrate("다리 위에서 모은 물방울이 마지막으로 빛난다. 어느 힘으로 바꿀까?")
    rewardRainbow()
end
