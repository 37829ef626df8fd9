/** What there is to do, today and in a whole life here, and what it brings. */
import './tasks'
