-- Which build of the game this is: the one that came with the installed package.
return {name = '第一版 Build 1'}
