-- The messages between the game and its server, by their numbers. schemas/messagedefines.def says what they hold.
return {'Login', 'Welcome', 'Echo', 'Echo', 'Flood', 'Numbered',
        'AskFriends', 'Friends', 'Befriend', 'PlayerChanged',
        'Say', 'Said',
        'AskGuilds', 'Guilds', 'JoinGuild',
        'AskGoods', 'Goods', 'Order', 'Receipt',
        'AskPlayer', 'ShowFace', 'Win', 'Dance'}
