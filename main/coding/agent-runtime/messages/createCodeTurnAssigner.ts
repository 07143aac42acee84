/** So many parts of a transcript can begin in one millisecond before their numbers run ahead of the clock. */
const TURN_NUMBERS_PER_MILLISECOND = 1000

/** The first number that a part can have which begins at that time, in milliseconds since the epoch. */
export const firstTurnAt = (time: number): number => time * TURN_NUMBERS_PER_MILLISECOND

export type CodeTurnAssigner = (displayTurnId: string, firstCreatedAt: number) => number

/**
 * Numbers the parts of a transcript. A number comes from the time at which its part began, so that it is
 * the same whichever stretch of the history is at hand.
 */
export function createCodeTurnAssigner(): CodeTurnAssigner {
  const numbers = new Map<string, number>()
  let last = -Infinity
  return (displayTurnId, firstCreatedAt) => {
    const known = numbers.get(displayTurnId)
    if (known !== undefined) return known
    last = Math.max(firstTurnAt(firstCreatedAt), last + 1)
    numbers.set(displayTurnId, last)
    return last
  }
}
