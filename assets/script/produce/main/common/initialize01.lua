-- Played when a scene is given no story.

setBg(bg_training)
narrate("수행장에 조용한 하루가 지나갔다.")
