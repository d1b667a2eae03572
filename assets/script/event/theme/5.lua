-- The night of the first snow.
local KYLE, VERA = 102801, 102501

bgm("sound/bgm/bgm_quest_01", 1)
setBg(bg_meadow)
title()
setCharacter(L, KYLE, surprisedA)
setCharacter(R, VERA, smileA)
animateCharacter(L, slideIn)
animateCharacter(R, slideIn)
startAnimation()
setSpeaker(L)
speak("베라, 하늘 좀 봐. 첫눈이야!")
setSpeaker(R)
speak("첫눈에 빈 소원은 이루어진대요.\n<blue:user>, 같이 빌어요.")
outTextBox()
