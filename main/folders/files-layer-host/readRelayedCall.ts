import { createHash } from "node:crypto"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { LOCAL_BRIDGE_CALL_META_KEYS } from "#shared/service/local-bridge/localBridge.ts"
import type { JsonRpcMessage } from "../files-layer/index.ts"

export const TOOL_CALL_ID_PATTERN = /^[\w-]{1,128}$/

/** A tool call, as an answer that was given for it is found again. */
export interface RelayedCall {
  readonly toolCallId?: string
  /** A program of the assistant's makes the call, and can't wait for anybody. */
  readonly isInsideProgram: boolean
  readonly toolName: string
  readonly argumentsHash: string
}

/** Null for any other message. */
export function readRelayedCall({ method, params }: JsonRpcMessage): RelayedCall | null {
  if (method !== "tools/call" || !isRecord(params)) return null
  const { name, arguments: values, _meta } = params
  if (typeof name !== "string") return null
  const meta = isRecord(_meta) ? _meta : {}
  const toolCallId = meta[LOCAL_BRIDGE_CALL_META_KEYS.toolCallId]
  return {
    ...(typeof toolCallId === "string" && TOOL_CALL_ID_PATTERN.test(toolCallId) && { toolCallId }),
    isInsideProgram: meta[LOCAL_BRIDGE_CALL_META_KEYS.insideProgram] === true,
    toolName: name,
    argumentsHash: createHash("sha256")
      .update(toCanonicalJson(values ?? {}))
      .digest("hex")
  }
}

/** The same text for equal values, in whatever order their members come. */
export function toCanonicalJson(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(toCanonicalJson).join(",")}]`
  if (!isRecord(value)) return JSON.stringify(value ?? null)
  const members = Object.keys(value)
    .filter((key) => value[key] !== undefined)
    // By code units, which is how texts compare.
    .toSorted((left, right) => (left < right ? -1 : 1))
    .map((key) => `${JSON.stringify(key)}:${toCanonicalJson(value[key])}`)
  return `{${members.join(",")}}`
}
