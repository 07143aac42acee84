/*
 * Tests the silence tracker through its link, inside an untyped tRPC client whose last link gives
 * whatever the test's `answer` returns. Fake timers step past the five seconds of patience, so a
 * case moves the clock before it reads the state. The cases cover which failures count as silence,
 * what ends it, asking again, and askers who leave.
 */
import { createTRPCUntypedClient, TRPCClientError } from "@trpc/client"
import type { AnyRouter } from "@trpc/server"
import { observable } from "@trpc/server/observable"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { ServiceSilence, silenceLink } from "./ServiceSilence.ts"

type Answer = Promise<unknown>

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * Stands for a question that hangs: it neither answers nor fails.
 */
const never = new Promise<never>(() => {})

const refusal = (httpStatus: number): TRPCClientError<AnyRouter> =>
  new TRPCClientError("refused", {
    result: { error: { message: "refused", code: -32603, data: { httpStatus } } } as never
  })

/** Each question of the client gets what `answer` gives at that moment. */
function startAsking(answer: () => Answer) {
  const silence = new ServiceSilence()
  const client = createTRPCUntypedClient({
    links: [
      silenceLink(silence),
      () =>
        ({ op }) =>
          observable((observer) => {
            // The last link has to end the call itself when the signal aborts. That runs the
            // teardown of the silence link, which withdraws the question.
            const callOff = () => observer.error(TRPCClientError.from(op.signal?.reason as Error))
            op.signal?.addEventListener("abort", callOff)
            const tell = async () => {
              const data = await answer()
              observer.next({ result: { type: "data", data } })
              observer.complete()
            }
            tell().catch((cause: Error) => observer.error(TRPCClientError.from(cause)))
          })
    ]
  })
  return { silence, client }
}

it.each<{ when: string; answer: () => Answer; isSilent: boolean }>([
  { when: "nothing comes", answer: () => never, isSilent: true },
  {
    when: "nobody is there",
    answer: () => Promise.reject(new TypeError("Failed to fetch")),
    isSilent: true
  },
  { when: "it is overloaded", answer: () => Promise.reject(refusal(503)), isSilent: true },
  { when: "it refuses", answer: () => Promise.reject(refusal(404)), isSilent: false },
  { when: "it answers", answer: () => Promise.resolve("yes"), isSilent: false }
])("says after a while whether the service is silent when $when", async ({ answer, isSilent }) => {
  const { silence, client } = startAsking(answer)
  client.query("user.session").catch(() => {})
  // One second is within the patience of 5000 ms, so even a failure that came at once does not
  // count as silence yet.
  await vi.advanceTimersByTimeAsync(1000)
  expect(silence.isSilent()).toBe(false)
  // Now 6000 ms have passed. A 503 or a network error left the question unanswered and the timer
  // running, whereas a 404 counted as an answer and cleared it.
  await vi.advanceTimersByTimeAsync(5000)
  expect(silence.isSilent()).toBe(isSilent)
})

it("takes any answer for the end of the silence, and a new question for a new beginning", async () => {
  let answer: Answer = never
  const { silence, client } = startAsking(() => answer)
  const heard: boolean[] = []
  silence.subscribe(() => heard.push(silence.isSilent()))
  void client.query("user.session")
  await vi.advanceTimersByTimeAsync(6000)
  answer = Promise.resolve("saved")
  // A mutation is not counted as a question, yet its answer ends the silence.
  await client.mutation("user.save")
  // The first question still hangs, but the answer has cleared it from the count, so even a minute
  // brings no new silence.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(heard).toEqual([true, false])
  answer = never
  void client.query("chat.last")
  await vi.advanceTimersByTimeAsync(6000)
  expect(heard).toEqual([true, false, true])
})

it("asks again what hangs, and takes the answer that comes first", async () => {
  // The first try hangs, the second fails and the third answers.
  const answers = [never, Promise.withResolvers<string>(), Promise.withResolvers<string>()] as const
  let tries = 0
  const { silence, client } = startAsking(() => {
    const answer = answers[tries++]!
    return "promise" in answer ? answer.promise : answer
  })
  const asked = client.query("chat.byId")
  silence.askAgain()
  silence.askAgain()
  // A newer try is under way, so this failure is swallowed and does not reach the asker.
  answers[1].reject(new TypeError("Failed to fetch"))
  answers[2].resolve("here")
  expect(await asked).toBe("here")
  // The question is settled and no longer waits, so asking again sends nothing and the count stays
  // at 3.
  silence.askAgain()
  expect(tries).toBe(3)
})

it("forgets a question whose asker has gone", async () => {
  const { silence, client } = startAsking(() => never)
  const asker = new AbortController()
  client.query("chat.last", undefined, { signal: asker.signal }).catch(() => {})
  // Withdrawing the only open question stops the timer, so the minute that follows passes without
  // silence.
  asker.abort()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(silence.isSilent()).toBe(false)
})
