import type { Reporter, TestCase } from 'vitest/node'

/** Closes a run with one plain line that any script can read, and names every test that needed a second try. */
export default class Tally implements Reporter {
  private readonly count = { passed: 0, failed: 0, skipped: 0, pending: 0 }
  private readonly again: TestCase[] = []

  onTestCaseResult(test: TestCase) {
    const { state } = test.result()
    this.count[state]++
    if (state === 'passed' && test.diagnostic()?.retryCount) this.again.push(test)
  }

  onTestRunEnd() {
    for (const test of this.again) {
      console.warn(`\nWARNING: "${test.fullName}" (${test.module.relativeModuleId}) failed at first. Find out why:`)
      for (const { message } of test.result().errors ?? []) console.warn(message)
    }
    const { passed, failed, skipped } = this.count
    console.log(`\n${passed} passed, ${failed} failed, ${skipped} skipped`)
  }
}
