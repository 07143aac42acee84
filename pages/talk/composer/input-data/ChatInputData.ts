import type { EditorContent } from "../content/EditorContent.ts"
import type { ChatInputFile } from "./ChatInputFile.ts"

/** "fast" answers at once, "think" reasons first, "research" takes its time. */
export type AnswerMode = "fast" | "think" | "research"

export interface AgentReference {
  /** Of the chat, or of the developer console. */
  readonly is: "wendle-agent" | "kelmor-agent"
  readonly id: string
}

/** All that stands in a chat's composer, as far as a message needs it. */
export interface ChatInputData {
  readonly message: EditorContent
  readonly files: readonly ChatInputFile[]
  readonly quote: unknown
  readonly reviewComments: readonly unknown[]
  readonly transcriptionsMetadata: unknown
  readonly agent: AgentReference | null
  readonly connectors: readonly { readonly id: string }[]
  readonly libraries: readonly { readonly id: string }[]
  /** By name: whether the tool is switched on. */
  readonly tools: Readonly<Record<string, boolean>>
  readonly mode: AnswerMode
  readonly modelConfig: unknown
}
