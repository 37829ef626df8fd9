/** What players can read of their finished games, and who plays most. */
import './log'
import './rankings'
