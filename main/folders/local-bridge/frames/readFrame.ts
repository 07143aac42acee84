import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { isJsonRpcMessage, type JsonRpcMessage } from "../../files-layer/index.ts"

export interface NumberedFrame {
  readonly kind: "numbered"
  readonly seq: number
  /** Null when the frame names none. */
  readonly chatId: string | null
  readonly isEnd: boolean
  /** Null in frames that this version doesn't know. Their number counts all the same. */
  readonly message: JsonRpcMessage | null
}

export type ReadFrame =
  /** Says only that the connection lives. */
  | { readonly kind: "traffic" }
  | { readonly kind: "heartbeat"; readonly lastSeq: number }
  | NumberedFrame

const traffic = { kind: "traffic" } as const

/** What the service or the workspace has sent. One without a readable number is asked for again, as a lost one is. */
export function readFrame(text: string): ReadFrame {
  const frame = parseJson(text)
  if (!isRecord(frame) || typeof frame["kind"] !== "string") return traffic
  const { kind, seq, lastSeq, chatId, message } = frame
  if (kind === "ready" || kind === "ping") return traffic
  if (kind === "heartbeat") return isSeq(lastSeq) ? { kind, lastSeq } : traffic
  if (!isSeq(seq)) return traffic
  return {
    kind: "numbered",
    seq,
    chatId: typeof chatId === "string" ? chatId : null,
    isEnd: kind === "end",
    message: kind === "mcp" && isJsonRpcMessage(message) ? message : null
  }
}

const isSeq = (value: unknown): value is number => Number.isSafeInteger(value) && Number(value) >= 0
