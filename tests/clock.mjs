/** Loaded before the service: its clock, which every phone follows, begins at `CLOCK`. */
const now = Date.now
const ahead = Date.parse(process.env.CLOCK) - now()
Date.now = () => now() + ahead
