import { BaseSequencer, type TestSpecification } from 'vitest/node'

/** Journeys that take longer than half a minute, the longest first. */
const long = `korvane story quick rooms liar notices voice tables start party gifts sign-in home toy tasks workshop people`.split(' ')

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
