import type { ChatStreamPart } from "#shared/records/chat/index.ts"
import { readStreamPart } from "#shared/records/chat/replyStream.ts"
import { ReplyBrokenOff } from "./isChatRequestRecoverable.ts"

export type BodyReader = ReadableStreamDefaultReader<Uint8Array>

export interface ReadDataStreamOptions {
  readonly isAborted?: (() => boolean) | undefined
  readonly onBytesRead?: ((count: number) => void) | undefined
  /** Tells a broken connection ("read") from a line that is no part ("parse"), before the error comes. */
  readonly onErrorPhase?: ((phase: "read" | "parse") => void) | undefined
}

/** Gives the parts of a reply as their lines become complete: those of one read together. */
export async function* readDataStream(
  reader: BodyReader,
  { isAborted, onBytesRead, onErrorPhase }: ReadDataStreamOptions = {}
): AsyncGenerator<ChatStreamPart[], void, void> {
  const decoder = new TextDecoder()
  /** The beginning of a line whose end has not come yet. */
  let rest = ""
  try {
    for (;;) {
      const { done, value } = await reader.read().catch((error: unknown) => {
        onErrorPhase?.("read")
        throw error
      })
      if (done) break
      onBytesRead?.(value.length)
      const text = decoder.decode(value, { stream: true })
      const end = text.lastIndexOf("\n") + 1
      if (end === 0) {
        rest += text
        continue
      }
      const lines = rest + text.slice(0, end)
      rest = text.slice(end)
      yield readParts(lines, onErrorPhase)
      if (isAborted?.()) return
    }
    const last = readLastLine(rest + decoder.decode(), onErrorPhase)
    if (last) yield [last]
  } finally {
    // Whoever stops early leaves the connection open otherwise.
    reader.cancel().catch(() => {})
  }
}

function readParts(
  lines: string,
  onErrorPhase: ReadDataStreamOptions["onErrorPhase"]
): ChatStreamPart[] {
  try {
    return lines
      .split("\n")
      .filter((line) => line.trim())
      .map(readStreamPart)
  } catch (error) {
    onErrorPhase?.("parse")
    throw error
  }
}

/** Without its newline a line may still be whole. If it isn't, the connection broke in its middle. */
function readLastLine(
  line: string,
  onErrorPhase: ReadDataStreamOptions["onErrorPhase"]
): ChatStreamPart | null {
  if (!line.trim()) return null
  try {
    return readStreamPart(line)
  } catch (cause) {
    onErrorPhase?.("read")
    throw new ReplyBrokenOff("The reply ended in the middle of a line", { cause })
  }
}
