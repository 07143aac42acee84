import type { StartedSession } from "./startedSessions.ts"

/** Where a walk along starters ends: with an answer, or with the starter to go on to. */
export type StarterStep<Answer, Session> = { readonly answer: Answer } | { readonly next: Session }

/**
 * Walks from each session to who has started it, and on from there. What was found out once counts for all
 * on the way, so that a long chain costs no more than its length. A walk that comes back to where it was
 * ends with the answer for a circle.
 */
export function createStarterWalk<Session extends StartedSession, Answer>(
  step: (session: Session) => StarterStep<Answer, Session>,
  answerCircle: (circle: readonly Session[]) => Answer
): (session: Session) => Answer {
  const answers = new Map<Session, Answer>()
  return (start) => {
    const way = new Set<Session>()
    let session = start
    while (!answers.has(session)) {
      if (way.has(session)) {
        const members = [...way]
        answers.set(session, answerCircle(members.slice(members.indexOf(session))))
        break
      }
      way.add(session)
      const taken = step(session)
      if ("answer" in taken) {
        answers.set(session, taken.answer)
        break
      }
      session = taken.next
    }
    const answer = answers.get(session)!
    for (const passed of way) answers.set(passed, answer)
    return answer
  }
}
