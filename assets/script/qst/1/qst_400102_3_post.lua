-- The festival can begin.
local KYLE, SERIN = 102801, 100101

bgm("sound/bgm/bgm_bt_event_03", 1)
setBg(bg_villageNight)
title()
setCharacter(L, KYLE, happyA)
setCharacter(R, SERIN, happyA)
animateCharacter(L, slideIn)
animateCharacter(R, slideIn)
startAnimation()
narrate("마지막 등불이 걸리자\n밤하늘에 불꽃이 피어올랐다.")
setCharacter(L, KYLE, waiwaiA)
setSpeaker(L)
speak("우와! 내 불꽃보다 크잖아!")
setCharacter(R, SERIN, smileA)
setSpeaker(R)
speak("내년에도 같이 와요, <blue:user>.")
outTextBox()
