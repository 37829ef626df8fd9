/** Everything the service answers. Each area declares its own operations when it is loaded. */
import './accounts'
import './system/files'
import './system/reports'
import './system/version'
import './home'
import './safety'
import './rooms'
import './voice'
