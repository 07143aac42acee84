import type { Schema } from "effect"

/** Between the bridge script in an app's documents and the main process. */
export const WebMcpChannels = {
  /** The document's tools, all of them each time. */
  TOOLS: "webmcp:tools",
  EXECUTE: "webmcp:execute",
  RESULT: "webmcp:result"
} as const

/** An output that is longer would fill the model's memory, and is not passed on. */
export const WEBMCP_MAX_JSON_CHARS = 1_000_000

export interface WebMcpToolRecord {
  readonly name: string
  readonly title: string
  readonly description: string
  /** Null where there is none. */
  readonly inputSchema: Schema.Json
  readonly outputSchema: Schema.Json
}

export interface ExecuteRequest {
  readonly callId: string
  readonly name: string
  readonly input: unknown
}

export type ExecuteResult =
  | { readonly callId: string; readonly ok: true; readonly value: string }
  | { readonly callId: string; readonly ok: false; readonly name: string }
