-- Which build of the game this is.
return {name = '第二版 Build 2'}
