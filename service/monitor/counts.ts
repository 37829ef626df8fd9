/** What has happened since the service started. */
export const counts = { purchases: 0, refusals: 0 }
