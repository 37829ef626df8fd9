/** How long a journey waits for anything, in milliseconds. Only a fault uses it up, so it fits a machine that does ten other things. */
export const PATIENCE = 90_000
