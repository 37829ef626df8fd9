/** Real names and teenager mode. */
import './realName'
import './youngMode'
