-- A walk to the night market.

setBg(bg_villageNight)
title()
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("야시장에 등불이 걸렸다. 주머니에는 동전이 딱 한 닢.")
choice("꼬치를 산다", "고리를 던진다")
if getChoiceResult() == 1 then
    setCharacter(L, 0, smileA)
    setSpeaker(L)
    speak("이 맛에 수행하지!")
else
    setCharacter(L, 0, surprisedA)
    setSpeaker(L)
    speak("들어갔다! …상품이 아령이네.")
end
reward(getChoiceResult())
