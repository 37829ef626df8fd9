/** Real names, teenager mode, and what players report and suggest. */
import './conduct'
import './creditHistory'
import './realName'
import './reports'
import './suggestions'
import './youngMode'
