/** Answers after so many milliseconds. */
export const pause = (time: number) => new Promise<undefined>((done) => setTimeout(done, time))

/** What the work brings, or nothing when it takes longer than this. */
export const within = <T>(time: number, work: Promise<T>) => Promise.race([work, pause(time)])

/** Answers once the phone has drawn what was changed just now. */
export const drawn = () => new Promise<void>((done) => requestAnimationFrame(() => setTimeout(done)))
