import { answerQuestion, failureOf, loading } from "./answerQuestion.ts"
import type { RouterMessage, RouterQuestion } from "./RouteRequest.ts"

function say(message: RouterMessage): void {
  postMessage(message)
  // What has failed once can't be trusted with the next diagram.
  if (message.kind === "failed") close()
}

loading.then(
  () => say({ kind: "loaded" }),
  (error: unknown) => say(failureOf(error))
)
addEventListener("message", ({ data }: MessageEvent<RouterQuestion>) => {
  void answerQuestion(data).then(say)
})
