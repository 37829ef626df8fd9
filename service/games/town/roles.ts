/** The roles that the rules and the robots call by name. */
export const IMP = 1
export const BARON = 2
export const POISONER = 3
export const SCARLET = 4
export const SPY = 5
/** Believes to be somebody else. */
export const DRUNK = 6
export const BUTLER = 7
export const RECLUSE = 8
export const SAINT = 9
export const WASHERWOMAN = 10
export const LIBRARIAN = 11
export const INVESTIGATOR = 12
export const CHEF = 13
export const EMPATH = 14
export const SEER = 15
export const UNDERTAKER = 16
export const MONK = 17
export const RAVENKEEPER = 18
export const VIRGIN = 19
export const HUNTER = 20
export const SOLDIER = 21
export const MAYOR = 22
/** Roles that are still being tried out. */
export const GLUTTON = 13341
export const BRAWLER = 13369
export const CORPSE_DRIVER = 13370
export const DREAM_TELLER = 13478
