import './signingIn'
import './registration'
import './people'
import './follows'
