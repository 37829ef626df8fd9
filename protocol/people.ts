/** The public number of whoever helps players. */
export const CUSTOMER_SERVICE = 100_000

/** The assistant of a game, who has no seat: players write to it like to anybody else. */
export const ASSISTANT = 100_001
