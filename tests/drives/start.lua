-- The first scene, upright and lying.
wait(2)
shot('build/shots/start.png')
turn()
wait(1)
shot('build/shots/start_wide.png')
