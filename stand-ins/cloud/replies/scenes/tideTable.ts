/*
 * Answers questions about high or low water by handing the lookup to a tool of an app beside the
 * chat. `answer` writes the call with the harbour as its input and ends there; `goOn` later gets
 * what came back, paired with the callback that asked for it. Each callback is then either carried
 * out, with the times in a sentence, or left out.
 */
import { readAppProvidedToolOutcome } from "#shared/records/app-provided-tools/index.ts"
import type { Scene } from "./Scene.ts"

/** Has the web app "Tide table" look something up, when it is open beside the chat. */
export const tideTable: Scene = {
  name: "tide table",
  asksFor: /\b(high|low) water\b|\btide table\b/i,
  title: "High water",
  answer(answer, { text, appTools = [] }) {
    // Without a known harbour in the question, `exec` gives null and the default counts. A match
    // keeps the spelling of the question, so "westhaven" goes on in lower case.
    const [harbour = "Northgate"] = /Northgate|Saltmarsh|Westhaven/i.exec(text) ?? []
    const taskName = appTools.find((name) => name.endsWith("__tides"))
    if (taskName === undefined) {
      answer.say(
        "The tide table knows. Open it beside this chat, with the button in the title bar, and ask me again."
      )
      return
    }
    answer.say("I look it up in your tide table.")
    answer.callApp({ taskName, working: "Asking the tide table", input: { harbour } })
  },
  goOn(answer, given) {
    for (const { callback, value } of given) {
      const outcome = readAppProvidedToolOutcome(value)
      const tides = outcome && "output" in outcome ? readTides(outcome.output) : null
      if (tides) {
        answer.carryOut(callback.callbackId, "Asked the tide table", 0)
        const { harbour } = callback.input
        answer.say(`High water in ${String(harbour)} is at ${tides.join(" and at ")} today.`)
      } else {
        answer.leaveOut(callback.callbackId, "Got no answer of the tide table")
        // Whatever an app writes is no part of an answer until somebody has read it.
        const isWanted =
          !outcome || "output" in outcome || outcome.error.code === "client_tool_failed"
        answer.say(
          isWanted
            ? "The tide table could not tell me. The harbour office has the times on its door."
            : "Then without the tide table: high water comes about 50 minutes later each day."
        )
      }
    }
  }
}

/** When the water is high. Null for anything but tides. */
function readTides(output: unknown): readonly string[] | null {
  if (!Array.isArray(output)) return null
  // Entries that do not fit are dropped one by one: a high tide at "04:12" and a low one at
  // "10:20" give only "04:12".
  const times = output.flatMap((tide: { readonly water?: unknown; readonly time?: unknown }) =>
    tide?.water === "high" && typeof tide.time === "string" && /^\d\d:\d\d$/.test(tide.time)
      ? [tide.time]
      : []
  )
  // An empty list would make `goOn` write a sentence without a time, so it counts as no answer.
  return times.length > 0 ? times : null
}
