import { settings } from '../settings'
import '../world'
import './check'
import './finding'
import './hosting'
import './polls'
import './submit'
import './talk'
import { beat } from './loop'
import { rollCall } from './presence'
import { letRobotsAct } from './robots'

setInterval(beat, 100).unref()
setInterval(rollCall, 1000).unref()
setInterval(letRobotsAct, Math.max(50, 1000 / settings.pace)).unref()
