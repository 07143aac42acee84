import type { Protocol } from "devtools-protocol"
import type { ProtocolSession } from "../browser/Protocol.ts"
import { ignore } from "../pages/PageTargets.ts"

/**
 * Nobody sees the questions of a browser without windows, and its pages would wait for ever. What `ask`
 * takes has an answer later.
 */
export function answerDialogs(
  session: ProtocolSession,
  ask: (question: Protocol.Page.JavascriptDialogOpeningEvent) => boolean
): void {
  session.on("Page.javascriptDialogOpening", (question) => {
    if (question.type === "beforeunload" || ask(question)) return
    session.send("Page.handleJavaScriptDialog", { accept: false }).catch(ignore)
  })
}
