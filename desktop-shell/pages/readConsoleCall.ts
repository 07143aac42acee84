/*
 * Turns a console event of the browser into one flat message: the call's type picks the level,
 * with "info" for types not in the table, and the arguments become text joined by spaces.
 */
import type { Protocol } from "devtools-protocol"
import type { ConsoleMessage } from "../interface/Page.ts"

const levels: Readonly<Record<string, ConsoleMessage["level"]>> = {
  debug: "verbose",
  warning: "warning",
  error: "error",
  assert: "error"
}

/** What a page has written to its console, as one line. */
export function readConsoleCall({
  type,
  args,
  stackTrace
}: Protocol.Runtime.ConsoleAPICalledEvent): ConsoleMessage {
  const { url = "", lineNumber = 0 } = stackTrace?.callFrames[0] ?? {}
  return {
    level: levels[type] ?? "info",
    message: args.map(describe).join(" "),
    sourceId: url,
    lineNumber: lineNumber + 1
  }
}

/** Errors describe themselves, and other objects name their first properties. */
function describe({ value, preview, description, subtype }: Protocol.Runtime.RemoteObject): string {
  if (preview && subtype !== "error") return describePreview(preview)
  // Strings carry no description, so their value is taken.
  return description ?? String(value)
}

function describePreview({ properties, overflow }: Protocol.Runtime.ObjectPreview): string {
  const named = properties.map(({ name, value, valuePreview }) => {
    return `${name}: ${valuePreview ? describePreview(valuePreview) : value}`
  })
  // A preview cut short after a: 1 reads "{ a: 1, … }".
  return `{ ${[...named, ...(overflow ? ["…"] : [])].join(", ")} }`
}
