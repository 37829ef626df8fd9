/** A function of an object that never changes: each answer is worked out once, and kept for as long as what it is about. */
export function remembered<In extends object, Out extends {}>(work: (about: In) => Out): (about: In) => Out {
  const answers = new WeakMap<In, Out>()
  return (about) => {
    const known = answers.get(about)
    if (known !== undefined) return known
    const answer = work(about)
    answers.set(about, answer)
    return answer
  }
}

/** A function of a word or a number, which keeps so many answers and then begins anew. */
export function rememberedByValue<In extends string | number, Out>(work: (about: In) => Out, most = 2000): (about: In) => Out {
  const answers = new Map<In, Out>()
  return (about) => {
    if (answers.has(about)) return answers.get(about)!
    const answer = work(about)
    if (answers.size >= most) answers.clear()
    answers.set(about, answer)
    return answer
  }
}
