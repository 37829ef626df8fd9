/** What people write to each other outside games. */
import './invitations'
import './sending'
import './talks'
