interface Steps {
  /** Brings the result; answers false when the player has gone meanwhile. */
  tell(): Promise<boolean>
  /** Leads into the room's next game. */
  goOn(): Promise<void>
}

/** The end of a game: its result once, then the next game, tried again with the next status if it failed. */
export function createEnding() {
  let running = 0
  let told = 0
  return {
    async run(gameId: number, { tell, goOn }: Steps) {
      if (running === gameId) return
      running = gameId
      if (told !== gameId) {
        if (!(await tell())) return
        told = gameId
      }
      await goOn()
      running = 0
    },
    forget: () => void (running = told = 0),
  }
}
