# Turns what designers edit (assets/) into what the game loads (<build>/assets).
