/** The service speaks up: what greets players, and what others do for them. */
import './greetings'
import './push'
import './quiz'
