import './comments'
import './sending'
import './wheel'
