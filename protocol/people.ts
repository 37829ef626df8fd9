/** The public number of whoever helps players. */
export const CUSTOMER_SERVICE = 100_000
