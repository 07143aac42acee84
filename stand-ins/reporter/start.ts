import { createServer } from "node:http"
import type { Server } from "node:net"
import { buffer } from "node:stream/consumers"
import { readEnvelope } from "./readEnvelope.ts"
import { Reports } from "./Reports.ts"

/** What goes wrong from now on: every envelope is answered with this status, or never. */
export interface ReporterFault {
  readonly status?: number
  readonly hangs?: boolean
}

/** What the process that started this one has to say. */
export type ReporterRequest = "listen" | "tell what arrived" | { readonly fault: ReporterFault }

// Keeps what arrives in the file that is named, and takes it from whoever knows the key. Other users of the
// machine can read arguments, but no environment.
const [file = ""] = process.argv.slice(2)
const key = process.env["OSKA_REPORTER_KEY"]
process.on("disconnect", () => process.exit())
process.on("SIGINT", () => {})

const reports = new Reports(file)
let fault: ReporterFault = {}

const server = createServer(async (request, response) => {
  const { pathname, searchParams } = new URL(request.url ?? "", "http://reporter")
  if (!/^\/api\/\w+\/envelope\/$/.test(pathname) || searchParams.get("sentry_key") !== key) {
    response.writeHead(403).end()
    return
  }
  const body = await buffer(request)
  if (fault.hangs) return
  if (fault.status) {
    response.writeHead(fault.status).end()
    return
  }
  try {
    reports.take(readEnvelope(body))
    response.writeHead(200, { "content-type": "application/json" }).end("{}")
  } catch {
    response.writeHead(400).end()
  }
})

process.on("message", (request: ReporterRequest, socket: Server) => {
  if (request === "listen") server.listen(socket)
  else if (request === "tell what arrived") process.send?.(reports.takeNews())
  else {
    fault = request.fault
    process.send?.("done")
  }
})
