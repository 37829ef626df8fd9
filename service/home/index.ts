/** What the home page asks for beside rooms: banners, red dots, the first question, and the list of talks. */
import './banners'
import './community'
import './dots'
import './talks'
import './tutorial'
import './works'
