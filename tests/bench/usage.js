/** Loaded into the built service: it tells what its process has used until now, in milliseconds of a core and bytes handed to the disk. */
process.on('message', () => {
  const { user, system } = process.cpuUsage()
  process.send({ cpu: (user + system) / 1000, disk: process.resourceUsage().fsWrite * 512 })
})
process.on('disconnect', () => process.exit())
