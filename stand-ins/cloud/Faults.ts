import { TRPC_ERROR_CODES_BY_KEY } from "@trpc/server/rpc"
import type { IncomingMessage, ServerResponse } from "node:http"
import { setTimeout } from "node:timers/promises"
import { ChatErrorCodes, type ChatError } from "#shared/records/chat/index.ts"
import { transformer } from "#shared/service/transformer.ts"
import { chatPath } from "./replies/answerChatRequest.ts"

/** What goes wrong with the requests whose address holds `path`, or with all of them. */
export interface Fault {
  readonly path?: string
  /** The answer begins this much later. */
  readonly delayMs?: number
  /** The connection breaks in the middle of the answer. */
  readonly isCut?: boolean
  /** The answer ends there as if it were complete. */
  readonly isShort?: boolean
  /** So many parts of a streamed answer arrive whole before it is cut or short. */
  readonly wholeParts?: number
  /** The connection breaks when half of what is sent has arrived. */
  readonly isUploadCut?: boolean
  /** The service does what it is asked to, but nobody hears of it. */
  readonly isLost?: boolean
  /** The service refuses. */
  readonly status?: keyof typeof refusals
  /** With 421: where requests should have gone. They are answered there. */
  readonly expectedDomain?: string
  /** With 429: when to come again. */
  readonly retryAfterSeconds?: number
}

const refusals = {
  401: "UNAUTHORIZED",
  /** A chat has gone on elsewhere. */
  409: "CONFLICT",
  413: "PAYLOAD_TOO_LARGE",
  421: "UNAUTHORIZED",
  /** The service is being worked on, and a page for people says so. */
  423: null,
  429: "TOO_MANY_REQUESTS",
  503: "SERVICE_UNAVAILABLE"
} as const

/** Spoils an answer as the fault says. False when nothing is left to answer. */
export async function spoil(
  fault: Fault,
  request: IncomingMessage,
  response: ServerResponse
): Promise<boolean> {
  const { url = "" } = request
  if (!url.includes(fault.path ?? "")) return true
  if (fault.expectedDomain !== undefined && fault.expectedDomain === request.headers.host)
    return true
  await setTimeout(fault.delayMs ?? 0)
  if (fault.isUploadCut) {
    await readHalf(request)
    response.destroy()
    return false
  }
  if (fault.isCut || fault.isShort || fault.isLost) breakOff(response, fault)
  if (fault.status === undefined) return true
  refuse(response, fault, fault.status, url.startsWith(`${chatPath}/`))
  return false
}

async function readHalf(request: IncomingMessage): Promise<void> {
  let left = Number(request.headers["content-length"]) / 2
  for await (const part of request) {
    left -= (part as Buffer).length
    if (left <= 0) return
  }
}

/** After the parts that arrive, the next one is sent by half, or not at all. */
function breakOff(response: ServerResponse, { isLost, isShort, wholeParts = 0 }: Fault): void {
  const write = response.write.bind(response)
  const end = response.end.bind(response)
  let left = wholeParts
  const writeSome = (part: string | Uint8Array = ""): boolean => {
    if (isLost) response.destroy()
    else if (left-- > 0) return write(part)
    else if (isShort) end()
    else write(part.slice(0, part.length / 2), () => response.destroy())
    return false
  }
  const endSome = (part?: string): unknown => (left > 0 && !isLost ? end(part) : writeSome(part))
  Object.assign(response, { write: writeSome, end: endSome })
}

function refuse(
  response: ServerResponse,
  { retryAfterSeconds, expectedDomain }: Fault,
  status: keyof typeof refusals,
  isChatRequest: boolean
): void {
  const code = refusals[status]
  if (retryAfterSeconds !== undefined) response.setHeader("retry-after", retryAfterSeconds)
  if (code === null) {
    response
      .writeHead(status, { "content-type": "text/html" })
      .end("<!doctype html><title>Maintenance</title><p>We'll be back in a few minutes.")
    return
  }
  const chatError: ChatError = {
    type: code.toLowerCase(),
    detail: code,
    ...(status === 409 && { code: ChatErrorCodes.CHAT_CHANGED })
  }
  // In the form of a procedure's error, which the clients read.
  const shape = {
    message: code,
    code: TRPC_ERROR_CODES_BY_KEY[code],
    data: {
      code,
      httpStatus: status,
      ...(expectedDomain !== undefined && { expectedDomain }),
      ...(retryAfterSeconds !== undefined && {
        rateLimit: { retryAfterSeconds, quota: 20, windowSeconds: 60 }
      })
    }
  }
  response
    .writeHead(status, { "content-type": "application/json" })
    .end(JSON.stringify(isChatRequest ? chatError : { error: transformer.serialize(shape) }))
}
