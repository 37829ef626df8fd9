import type { Reporter, TestCase } from 'vitest/node'

/** Closes a run with one plain line that any script can read. */
export default class Tally implements Reporter {
  private readonly count = { passed: 0, failed: 0, skipped: 0, pending: 0 }

  onTestCaseResult(test: TestCase) {
    this.count[test.result().state]++
  }

  onTestRunEnd() {
    const { passed, failed, skipped } = this.count
    console.log(`\n${passed} passed, ${failed} failed, ${skipped} skipped`)
  }
}
