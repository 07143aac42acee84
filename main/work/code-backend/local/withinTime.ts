import { waitAtMost } from "../../agent-runtime/index.ts"

/** Fails when the answer takes too long: a folder may lie on a drive that is away. */
export async function withinTime<Answer>(ms: number, answer: Promise<Answer>): Promise<Answer> {
  if (await waitAtMost(ms, answer)) return answer
  throw new Error(`No answer within ${ms} ms`)
}
