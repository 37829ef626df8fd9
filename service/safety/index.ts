/** Real names, teenager mode, and what players report. */
import './realName'
import './reports'
import './youngMode'
