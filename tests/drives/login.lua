-- Over the whole road from the start to a login at the real server.
wait_for('GameLogin', 60)
wait(1)
shot('build/shots/login.png')
