import { TRPCError } from "@trpc/server"
import { getHTTPStatusCodeFromError } from "@trpc/server/http"
import { randomUUID } from "node:crypto"
import type { IncomingMessage, ServerResponse } from "node:http"
import { dirname } from "node:path/posix"
import { Readable } from "node:stream"
import { json } from "node:stream/consumers"
import { pipeline } from "node:stream/promises"
import { setImmediate } from "node:timers/promises"
import { ZodError } from "zod"
import { chatRequestPaths, gatewayHeaders } from "#shared/records/chat/index.ts"
import { writeStreamPart } from "#shared/records/chat/replyStream.ts"
import {
  resumeRequestSchema,
  sendRequestSchema,
  stopRequestSchema
} from "#shared/records/chat/schemas.ts"
import { ChatRefusal } from "../chats/ChatRefusal.ts"
import { beginAnswer } from "./beginAnswer.ts"
import type { ComputerAnswers } from "./ComputerAnswers.ts"
import type { ConnectorAnswers } from "./ConnectorAnswers.ts"
import type { Replies, ReplyParts } from "./Replies.ts"

/** Begins the addresses of chat requests. */
export const chatPath = dirname(chatRequestPaths.send)

/** Answers as the chat service behind its gateway does. */
export async function answerChatRequest(
  request: IncomingMessage,
  response: ServerResponse,
  replies: Replies,
  connectors: ConnectorAnswers,
  computers: ComputerAnswers
): Promise<void> {
  const gone = new AbortController()
  response.on("close", () => gone.abort())
  response.setHeader(gatewayHeaders.requestId, randomUUID())
  response.setHeader(gatewayHeaders.upstreamLatency, "3")
  try {
    const body = await json(request)
    if (request.url === chatRequestPaths.send) {
      const sent = sendRequestSchema.parse(body)
      const { parts } = await beginAnswer(sent, gone.signal, replies, connectors)
      computers.forMessage(sent)
      await stream(parts, response)
    } else if (request.url === chatRequestPaths.resume) {
      const resumed = resumeRequestSchema.parse(body)
      const use = await connectors.forResumption(resumed)
      const parts = replies.resume(resumed, gone.signal, use)
      computers.forResumption(resumed)
      await stream(parts, response)
    } else if (request.url === chatRequestPaths.stop) {
      replies.stop(stopRequestSchema.parse(body))
      response.writeHead(204).end()
    } else {
      response.writeHead(404).end()
    }
  } catch (error) {
    if (gone.signal.aborted) return
    if (response.headersSent) response.destroy()
    const { status, body } = toRefusal(error)
    if (status >= 500) console.error(`The cloud failed: ${request.url}`, error)
    response.writeHead(status, { "content-type": "application/json" }).end(JSON.stringify(body))
  }
}

async function stream(parts: ReplyParts, response: ServerResponse): Promise<void> {
  response.writeHead(200, { "content-type": "application/x-ndjson", "cache-control": "no-store" })
  await pipeline(Readable.from(toLines(parts)), response)
}

async function* toLines(parts: ReplyParts): AsyncGenerator<string> {
  for await (const part of parts) {
    yield writeStreamPart(part)
    // Written in one go, the lines of a long answer would fill the response, and it never drains.
    await setImmediate()
  }
}

function toRefusal(error: unknown): ChatRefusal {
  if (error instanceof ChatRefusal) return error
  if (error instanceof ZodError || error instanceof SyntaxError) {
    return new ChatRefusal(422, { type: "unreadable", detail: error.message })
  }
  if (error instanceof TRPCError) {
    return new ChatRefusal(getHTTPStatusCodeFromError(error), {
      type: error.code.toLowerCase(),
      detail: error.message
    })
  }
  return new ChatRefusal(500, {})
}
