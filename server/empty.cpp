namespace velomir {}
