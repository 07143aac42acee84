/** One of MCP, in JSON-RPC 2.0. Whoever answers it checks it. */
type Message = Readonly<Record<string, unknown>>

/**
 * What a computer gets from the service, and from the workspace behind it. Frames with a number come in order
 * and count once: each side numbers its own, from 1.
 */
export type FrameToComputer =
  | { readonly kind: "ready" | "ping" }
  /** The workspace lives, and has every frame of the computer up to this one. */
  | { readonly kind: "heartbeat"; readonly lastSeq: number }
  | {
      readonly kind: "mcp"
      readonly seq: number
      readonly chatId: string
      readonly message: Message
    }
  /** The workspace needs the computer no more. */
  | { readonly kind: "end"; readonly seq: number; readonly chatId: string }

export type FrameFromComputer =
  | { readonly kind: "mcp"; readonly seq: number; readonly message: Message }
  /** Wants everything after this one again. */
  | { readonly kind: "resend"; readonly lastSeq: number }
