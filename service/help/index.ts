/** Help for players: answers that are ready, and letters that somebody reads. */
import './questions'
import './letters'
import './judging'
