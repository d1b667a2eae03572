-- Before a match. With a seed it is played a second time, in place of the battle.

setBg(bg_arena)
title()
setCharacter(R, 200801, normalA)
animateCharacter(R, fadeIn)
startAnimation()

if hasSeed() then
    setCharacter(R, 200801, smileA)
    setSpeaker(R)
    speak("무지개 다리를 건넌 분이군요. 이번 시합은 부전승입니다!")
    matchExp()
    return
end

setCharacter(R, 200801, smileA)
setSpeaker(R)
speak("시합 날이 밝았습니다! 강한 상대일수록 배우는 것도 많지요.")
setCharacter(R, 200801, normalA)
speak("name 선수, 누구와 겨루시겠습니까?")
selectBattleDifficulty()
