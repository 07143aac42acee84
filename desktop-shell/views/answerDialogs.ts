import type { ProtocolSession } from "../browser/Protocol.ts"
import { ignore } from "../pages/PageTargets.ts"

/** Nobody sees the questions of a browser without windows, and its pages would wait for ever. */
export function answerDialogs(session: ProtocolSession): void {
  session.on("Page.javascriptDialogOpening", ({ type }) => {
    if (type === "beforeunload") return
    session.send("Page.handleJavaScriptDialog", { accept: false }).catch(ignore)
  })
}
