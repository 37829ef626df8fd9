/** What players earn, and how they take it. */
import './checkIn'
import './firstTopUp'
import './invitations'
import './levels'
import './medals'
import './prizes'
import './sharing'
import './taking'
