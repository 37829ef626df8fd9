/** Everything the service answers. Each area declares its own operations when it is loaded. */
import './system/start'
