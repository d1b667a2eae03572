-- Two flames are enough to light the lantern for one night.
local SERIN, DORIRO = 100101, 200401

bgm("sound/bgm/bgm_produce_01", 1)
setBg(bg_villageDark)
title()
-- A host may ask for the short telling, and for a line of its own.
if not shortcut() then narrate("두 조각의 불꽃을 품고\n일행은 언덕을 올랐다.") end
if getText() ~= "" then narrate(getText()) end

ccb("ccbi/parts/novel/animation/NovelFlame.ccbi", false)
ccbTexture("lantern", "2d/novel/picture/lantern_out.png")
ccbPlay("show", false)
narrate("세린이 떨리는 손으로\n심지에 불꽃을 가져다 댔다.")
se("se_3032")
ccbTexture("lantern", "2d/novel/picture/lantern_lit.png")
ccbPlay("rise")
setBg(bg_villageNight)
forceWait(1.8)

setCharacter(L, SERIN, happyA)
setCharacter(R, DORIRO, relaxA)
animateCharacter(L, fadeIn)
animateCharacter(R, fadeIn)
startAnimation()
setSpeaker(L)
speak("켜졌어요! 아직 작지만,\n마을 끝에서도 보일 거예요.")
setSpeaker(R)
voice("sound/voice/tutorial", "doriro_nv_011")
speak("그라움은 <red:춥다>고 했어.\n천 년이나 등불 밖에서 떨었으니\n그럴 만도 해.")
setCharacter(L, SERIN, unique1A)
setSpeaker(L)
speak("그럼 이번엔 더 크게 켜요.\n그 아이한테까지 닿도록.")
setCharacter(R, DORIRO, smileA)
setSpeaker(R)
speak("좋은 제자를 뒀구나, <blue:user>!\n여기서부터는 너희의 길이야까악!")
outTextBox()
