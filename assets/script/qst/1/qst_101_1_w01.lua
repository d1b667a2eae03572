-- Before the first fight in the meadow: a word on the ring of the elements.
local GUIDE = 200401

bgm("sound/bgm/bgm_bt_quest_01")
btWaitState(STATE_BATTLE)
btPauseStateMachine(true)
setOtherSpeaker(GUIDE)
speak("적을 바로 눌러도 기본 공격을 해.\n스킬을 <red:길게> 누르면 설명이 나와!")
speak("속성은 화살표 쪽 속성에 <red:강해>.\n아래의 순서를 잘 봐 둬까악!")
outTextBox()
btTutorialAlert("ELEMENT", 0, 30)
forceWait(1.5)
btTutorialAlert("")
btPauseStateMachine(false)
