import { transformer } from "#shared/service/transformer.ts"
import { TRPC_ERROR_CODES_BY_KEY } from "@trpc/server/rpc"
import type { IncomingMessage, ServerResponse } from "node:http"
import { setTimeout } from "node:timers/promises"

/** What goes wrong with the requests whose address holds `path`, or with all of them. */
export interface Fault {
  readonly path?: string
  /** The answer begins this much later. */
  readonly delayMs?: number
  /** The connection breaks in the middle of the answer. */
  readonly isCut?: boolean
  /** The service refuses. */
  readonly status?: keyof typeof refusals
}

const refusals = {
  401: "UNAUTHORIZED",
  421: "UNAUTHORIZED",
  429: "TOO_MANY_REQUESTS",
  503: "SERVICE_UNAVAILABLE"
} as const

/** Spoils an answer as the fault says. False when nothing is left to answer. */
export async function spoil(
  { path = "", delayMs = 0, isCut = false, status }: Fault,
  request: IncomingMessage,
  response: ServerResponse
): Promise<boolean> {
  if (!request.url?.includes(path)) return true
  await setTimeout(delayMs)
  if (isCut) cutInTheMiddle(response)
  if (status === undefined) return true
  refuse(response, status)
  return false
}

/** The first part of the answer is sent by half. */
function cutInTheMiddle(response: ServerResponse): void {
  const write = response.write.bind(response)
  const cut = (part: string | Uint8Array = ""): boolean =>
    write(part.slice(0, part.length / 2), () => response.destroy())
  Object.assign(response, { write: cut, end: cut })
}

/** In the form of a procedure's error, which the clients read. */
function refuse(response: ServerResponse, status: keyof typeof refusals): void {
  const code = refusals[status]
  const shape = {
    message: code,
    code: TRPC_ERROR_CODES_BY_KEY[code],
    data: { code, httpStatus: status }
  }
  response
    .writeHead(status, { "content-type": "application/json" })
    .end(JSON.stringify({ error: transformer.serialize(shape) }))
}
