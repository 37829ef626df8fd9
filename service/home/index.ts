/** What the home page asks for beside rooms: banners, red dots, and the first question. */
import './banners'
import './community'
import './dots'
import './hints'
import './tutorial'
import './works'
