import { BaseSequencer, type TestSpecification } from 'vitest/node'

/** Journeys that take longer than a minute, the longest first. */
const long = ['korvane', 'quick', 'story', 'tables', 'rooms', 'notices', 'voice', 'liar', 'start', 'gifts', 'home', 'party']

const place = ({ moduleId }: TestSpecification) => {
  const at = long.findIndex((name) => moduleId.endsWith(`/${name}.journey.ts`))
  return at < 0 ? long.length : at
}

/** What takes long begins early, so that nobody waits for it alone at the end. */
export class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    return (await super.sort(files)).toSorted((a, b) => place(a) - place(b))
  }
}
