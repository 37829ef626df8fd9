/** The right option of each question about how to speak in the rooms. */
export const rightAnswers = ['D', 'C', 'C', 'B', 'A', 'A', 'B', 'C'] as const

/** Whether the quiz is passed: three answers may be wrong. */
export const isPassed = (answers: readonly string[]) => rightAnswers.filter((right, at) => answers[at] !== right).length <= 3
