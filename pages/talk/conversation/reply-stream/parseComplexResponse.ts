/*
 * Drives a chat reply from its byte reader to a set of handlers. `readDataStream` yields the parts
 * that one read completed as a list, and `dispatch` picks one handler for each part by its type.
 * Handlers are called synchronously, so the next read starts only after the whole list has been
 * handed on.
 */
import type { StatePatch } from "#shared/helpers/state-patch/index.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type {
  ChatError,
  ChatMessage,
  ChatRecord,
  ChatStreamPart,
  UnknownStreamPart
} from "#shared/records/chat/index.ts"
import { readDataStream, type BodyReader, type ReadDataStreamOptions } from "./readDataStream.ts"

/** The chat as a reply begins with it: the newest turns of its messages, and all its documents. */
export interface ChatBootstrap {
  readonly chat: ChatRecord
  readonly messages: ChatMessage[]
  readonly canvas: CanvasRecord[]
}

export interface ChatStreamHandlers {
  readonly onBootstrap: (bootstrap: ChatBootstrap) => void
  readonly onPatchMessage: (
    messageId: string,
    messageVersion: number,
    patches: readonly StatePatch<ChatMessage>[]
  ) => void
  readonly onPatchChat: (patches: readonly StatePatch<ChatRecord>[]) => void
  readonly onPatchCanvas: (canvas: CanvasRecord) => void
  readonly onUnknownPatch: (part: UnknownStreamPart) => void
  readonly onDisclaimer: (text: string) => void
  readonly onError: (error: ChatError) => void
  readonly onDone: () => void
}

export interface ParseComplexResponseOptions
  extends ChatStreamHandlers, Omit<ReadDataStreamOptions, "isAborted"> {
  readonly reader: BodyReader
  readonly signal: AbortSignal
  /** Hears the type of each part before its handler gets it. */
  readonly onStreamPart?: ((type: string) => void) | undefined
}

/** Hands a reply's parts to their handlers, in order. Settles when the reply ends or is given up. */
export async function parseComplexResponse(options: ParseComplexResponseOptions): Promise<void> {
  const { reader, signal, onBytesRead, onErrorPhase, onStreamPart } = options
  // Asked only after a list has been handed on. If one read brings two parts and the first handler
  // aborts, the second part is still delivered. A read that is already waiting is not woken by it.
  const isAborted = (): boolean => signal.aborted
  // A handler that throws leaves this loop, which closes the generator, and the generator's
  // `finally` then cancels the reader.
  for await (const parts of readDataStream(reader, { isAborted, onBytesRead, onErrorPhase })) {
    for (const part of parts) {
      onStreamPart?.(part.type)
      dispatch(part, options)
    }
  }
}

function dispatch(part: ChatStreamPart, handlers: ChatStreamHandlers): void {
  switch (part.type) {
    case "bootstrap":
      return handlers.onBootstrap(part)
    case "message":
      return handlers.onPatchMessage(part.messageId, part.messageVersion, part.patches)
    case "chat":
      return handlers.onPatchChat(part.patches)
    case "canvas":
      return handlers.onPatchCanvas(part.canvas)
    case "disclaimer":
      return handlers.onDisclaimer(part.text)
    case "error":
      return handlers.onError(part.error)
    // Does not end the loop: reading goes on until the stream itself closes.
    case "done":
      return handlers.onDone()
    // A type without a case of its own is handed over whole instead of failing the reply.
    default:
      return handlers.onUnknownPatch(part)
  }
}
