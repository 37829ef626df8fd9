/** What is going on in town: lucky bags and their wheels, the pass, and the contest of the week. */
import './contest'
import './errands'
import './luckyBags'
import './pass'
import './raffles'
