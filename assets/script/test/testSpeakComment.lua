-- For developers: the main character says all its stock comments.

setBg(bg_training)
setCharacter(L, 0, normalA)
animateCharacter(L, fadeIn)
startAnimation()
setSpeaker(L)
for comment = t_call, t_rally do
    speakComment(L, comment)
end
