import { answerQuestion } from "./answerQuestion.ts"
import type { RouterMessage, RouterQuestion, RouterWorker } from "./RouteRequest.ts"

/** The router without a thread of its own, for tests and scripts. `answer` may keep back or change what it says. */
export function startRouter(
  answer: (question: RouterQuestion) => Promise<RouterMessage> = answerQuestion
): RouterWorker {
  const events = new EventTarget()
  const ending = new AbortController()
  return {
    addEventListener: (type: string, listener: EventListenerOrEventListenerObject) =>
      events.addEventListener(type, listener, { signal: ending.signal }),
    async postMessage(question: RouterQuestion) {
      const data = await answer(question)
      events.dispatchEvent(new MessageEvent("message", { data }))
    },
    terminate: () => ending.abort()
  }
}
