import { type ChildProcess, fork } from 'node:child_process'

/** How a process of its own is asked, and ended. */
export const asking = (child: ChildProcess) => ({
  /** Its answer to the only question that there is. */
  ask: <Answer>() =>
    new Promise<Answer>((done) => {
      child.once('message', (message) => done(message as Answer))
      child.send('now')
    }),
  /** Whoever opens its folder next waits for that. */
  end: () =>
    new Promise<void>((done) => {
      if (child.exitCode !== null || child.signalCode) return done()
      child.once('exit', () => done()).kill('SIGKILL')
    }),
})

/** A script of this folder in a process of its own, and the first thing that it tells. */
export async function start<Told>(script: string, env: Record<string, string> = {}) {
  const child = fork(new URL(`./${script}`, import.meta.url), {
    env: { ...process.env, ...env },
    execArgv: ['--import', 'tsx'],
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
  })
  const told = await new Promise<Told>((tell, fail) => {
    child.once('message', (message) => tell(message as Told))
    child.once('exit', (status) => fail(new Error(`${script} ended with ${status}`)))
  })
  return { told, ...asking(child) }
}
