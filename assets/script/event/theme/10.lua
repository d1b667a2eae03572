-- The festival of a thousand lanterns begins, but its lanterns have been carried off.
local SERIN, VERA = 100101, 102501

bgm("sound/bgm/bgm_quest_01", 1)
setBg(bg_meadow)
title()
setCharacter(L, SERIN, surprisedA)
setCharacter(R, VERA, smileA)
animateCharacter(L, slideIn)
animateCharacter(R, slideIn)
startAnimation()
setSpeaker(L)
speak("큰일이야! 축제에 걸 등불을\n몽실이들이 몽땅 물고 달아났어!")
setSpeaker(R)
speak("천 개가 모두 켜져야 소원이 하늘에 닿는다죠.\n해가 지기 전에 되찾아요.")
setSpeaker(L)
speak("<blue:user>, 같이 가 줄 거지?\n등불을 모아 오면 마을에서 답례도 준대!")
outTextBox()
