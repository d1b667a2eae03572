-- The rainbow fades. Turning its drops into points here would queue this story again.

setBg(bg_training)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()

narrate("무지개가 옅어지고, 발밑에 다시 풀이 닿았다.")
if getRainbowTurn() <= 9 then
    setSpeaker(L)
    speak("걸어온 자리는 기억해. 무지개가 다시 뜨면 거기서부터야.")
else
    setCharacter(L, 0, smileA)
    setSpeaker(L)
    speak("끝까지 건넜구나.")
end
