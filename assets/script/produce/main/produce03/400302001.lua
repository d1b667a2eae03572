-- A gift to the weather gauges.

setBg(bg_meadow)
title()

narrate("아이들이 언덕 가득 바람개비를 꽂아 놓았다. 하나씩 돌려 주었다.")
showWeatherScore()
addWeatherValue(15, " 조금 ")
statusChange(fin)
