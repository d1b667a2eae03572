-- After every battle. No story is current here, so the match itself pays.

setBg(bg_arena)
setCharacter(R, 200801, normalA)
animateCharacter(R, fadeIn)
startAnimation()

local result = matchResult()
if result == 1 then
    setCharacter(R, 200801, smileA)
    setSpeaker(R)
    speak(getPlayerTeamDeadCount() == 0 and "한 명도 쓰러지지 않았습니다! 완승입니다!" or "압도적입니다! 제 해설이 따라가질 못했습니다!")
elseif result == 2 then
    setCharacter(R, 200801, surprisedA)
    setSpeaker(R)
    speak("마지막에 서 있는 쪽은… name 선수입니다!")
elseif result == 3 then
    setCharacter(R, 200801, sadA)
    setSpeaker(R)
    speak("종이 한 장 차이! 정말 아깝습니다!")
else
    setCharacter(R, 200801, sadA)
    setSpeaker(R)
    speak(lastBattleDifficulty() == difficultyHard and "가장 강한 상대를 고른 용기에 박수를!" or "오늘은 상대가 한 수 위였습니다.")
end
matchExp()
