/*
 * Streams a chat message as raw sound, one hummed word after another. The message is looked up
 * before the headers go out, so a failure there can still become a 404 or 500.
 */
import { TRPCError } from "@trpc/server"
import type { IncomingMessage, ServerResponse } from "node:http"
import { Readable } from "node:stream"
import { pipeline } from "node:stream/promises"
import { setTimeout } from "node:timers/promises"
import { getTextContent } from "#shared/records/chat/index.ts"
import { SPEECH_SAMPLE_RATE } from "#shared/records/read-aloud/index.ts"
import type { Chats } from "../chats/Chats.ts"
import { hum } from "./hum.ts"

/** Sound is made that much faster than it is heard. */
const LEAD = 8

/** Speaks a message, as far as somebody without a voice can: it hums each word. */
export async function answerSpeech(
  { url = "" }: IncomingMessage,
  response: ServerResponse,
  chats: Chats
): Promise<void> {
  // A request carries only its path, and `URL` needs a base to parse that; the host is not used.
  const { searchParams } = new URL(url, "http://service")
  const key = { id: searchParams.get("id") ?? "", version: Number(searchParams.get("version")) }
  try {
    const { contentChunks } = chats.openToRead(searchParams.get("chatId") ?? "").message(key)
    const text = getTextContent({ contentChunks: contentChunks ?? [] })
    response.writeHead(200, {
      "content-type": "application/octet-stream",
      "cache-control": "no-store"
    })
    await pipeline(Readable.from(speak(text)), response)
  } catch (error) {
    // Once sound is on its way, the status can no longer change.
    if (response.headersSent) return
    response.writeHead(error instanceof TRPCError ? 404 : 500).end()
  }
}

async function* speak(text: string): AsyncGenerator<Buffer> {
  for (const word of text.split(/\s+/).filter(Boolean)) {
    const sound = hum(word)
    yield sound
    // A sample has two bytes. "tides" hums for 0.36 seconds, so the next word follows after about
    // 45 ms.
    await setTimeout((1000 * sound.length) / 2 / SPEECH_SAMPLE_RATE / LEAD)
  }
}
