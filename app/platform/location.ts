export interface Place {
  longitude: number
  latitude: number
}

/** Where the phone is, if it may tell. */
export const whereAmI = (): Promise<Place | undefined> =>
  new Promise((tell) => {
    if (!navigator.geolocation) return tell(undefined)
    navigator.geolocation.getCurrentPosition(
      ({ coords: { longitude, latitude } }) => tell({ longitude, latitude }),
      () => tell(undefined),
      { timeout: 20_000 },
    )
  })
