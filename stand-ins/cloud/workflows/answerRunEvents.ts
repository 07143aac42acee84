/*
 * Streams a run to a page as lines of JSON. It asks `follow` for its first item before it sends
 * headers, so that a refusal can still become a proper status, and then pipes that item and the
 * rest into the response.
 */
import { TRPCError } from "@trpc/server"
import { getHTTPStatusCodeFromError } from "@trpc/server/http"
import type { IncomingMessage, ServerResponse } from "node:http"
import { Readable } from "node:stream"
import { pipeline } from "node:stream/promises"
import type { WorkflowRunEvent } from "#shared/records/workflows/index.ts"
import type { WorkflowRuns } from "./WorkflowRuns.ts"

/** Tells what happens in a run, line by line, until it is over. */
export async function answerRunEvents(
  { url = "" }: IncomingMessage,
  response: ServerResponse,
  runs: WorkflowRuns
): Promise<void> {
  // Ends the wait inside `follow` when the connection closes.
  const gone = new AbortController()
  response.on("close", () => gone.abort())
  const { searchParams } = new URL(url, "http://service")
  const after = searchParams.get("after")
  const request = { executionId: searchParams.get("executionId") ?? "", ...(after && { after }) }
  try {
    const events = runs.follow(request, gone.signal)
    // A run that nobody knows is refused before anything is said.
    const first = await events.next()
    response.writeHead(200, {
      "content-type": "application/x-ndjson",
      "cache-control": "no-store"
    })
    response.flushHeaders()
    if (!first.done) await pipeline(Readable.from(toLines(first.value, events)), response)
    else response.end()
  } catch (error) {
    if (gone.signal.aborted) return
    // The status is already out, so breaking the connection is what tells the page that this was
    // no regular end.
    if (response.headersSent) {
      response.destroy()
      return
    }
    // Refusals keep their own status; anything else is logged and becomes a 500.
    const isRefusal = error instanceof TRPCError
    if (!isRefusal) console.error(`The cloud failed: ${url}`, error)
    response.writeHead(isRefusal ? getHTTPStatusCodeFromError(error) : 500).end()
  }
}

async function* toLines(
  first: readonly WorkflowRunEvent[],
  others: AsyncIterable<readonly WorkflowRunEvent[]>
): AsyncGenerator<string> {
  yield toText(first)
  for await (const events of others) yield toText(events)
}

/**
 * An empty list still sends a line break, which keeps the connection busy.
 */
const toText = (events: readonly WorkflowRunEvent[]): string =>
  events.length === 0 ? "\n" : events.map((event) => `${JSON.stringify(event)}\n`).join("")
