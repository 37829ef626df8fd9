/** Real names, teenager mode, and what players report and suggest. */
import './realName'
import './reports'
import './suggestions'
import './youngMode'
