import type { PluginIconRecord } from "../../parts/plugins/index.ts"

/** "pending" waits for the user. */
export type HarnessStepState = "pending" | "running" | "done" | "failed" | "interrupted"

/** One piece of an assistant's work, as chats and coding sessions list it. */
export type HarnessStep = {
  [Kind in keyof StepFields]: StepBase & { readonly kind: Kind } & StepFields[Kind]
}[keyof StepFields]

/** The step of a kind, such as `HarnessStepOf<"reasoning">`. */
export type HarnessStepOf<Kind extends HarnessStep["kind"]> = Extract<HarnessStep, { kind: Kind }>

export interface StepBase {
  /** Of the tool call or activity behind it, unique among its neighbours. */
  readonly id: string
  readonly state: HarnessStepState
  /** Milliseconds since the epoch. */
  readonly startTime?: number | undefined
  readonly endTime?: number | undefined
  readonly warnings?: readonly string[] | undefined
  /** How its approval was given. */
  readonly approvalNote?: string | undefined
  /** What it waits for, such as "ask_user_confirmation". */
  readonly pendingCallbackName?: string | undefined
  /** What the service says of it, in the user's language. It stands for a title of our own. */
  readonly title?: string | undefined
  /** What came of it, in a few words. */
  readonly inlinePreview?: string | undefined
}

interface StepFields {
  readonly reasoning: { readonly content: string }
  readonly commentary: { readonly content: string }
  readonly command_tool: {
    readonly command: string
    readonly description?: string | undefined
    /** Shorter than the command, where there is a shorter form. */
    readonly displayCommand?: string | undefined
    readonly output?: string | undefined
    readonly error?: string | undefined
  }
  readonly read_file: FileFields
  readonly write_file: FileFields
  readonly canvas_file_change: FileFields
  readonly canvas_file_read: FileFields
  readonly knowledge_file_change: FileFields
  readonly knowledge_file_read: FileFields
  readonly skill_file_change: FileFields
  readonly compact_context: object
  readonly subagent_task: {
    readonly agent: string
    readonly task: string
    readonly outputText?: string | undefined
    readonly response?: unknown
    readonly error?: string | undefined
    readonly turnsUsed?: number | undefined
  }
  readonly subagent_operation: {
    readonly operation: string
    readonly arguments: unknown
    readonly result: unknown
    /** Absent where the operation names no agent. */
    readonly agentName?: string | null | undefined
    readonly subagentId?: string | undefined
    readonly launchDetails?:
      | {
          readonly task: string
          readonly outputText?: string | undefined
          readonly error?: string | undefined
        }
      | undefined
    readonly workOutcome?: WorkOutcome | undefined
  }
  readonly process_operation: {
    readonly operation: string
    readonly processId?: string | undefined
    readonly command?: string | undefined
    readonly arguments: unknown
    readonly result: unknown
    readonly workOutcome?: WorkOutcome | undefined
  }
  readonly tool_call: {
    readonly toolName: string
    readonly connector?: StepConnector | undefined
    readonly plugin?: StepPlugin | undefined
    readonly arguments?: unknown
    readonly result?: unknown
    /** The result was too long for the message: a part of it is missing. */
    readonly resultTruncated?: true | undefined
    readonly resultCut?: { readonly originalBytes: number; readonly keptBytes: number } | undefined
    readonly worktreeProgress?:
      | {
          readonly phase: string
          readonly completedFiles?: number | undefined
          readonly totalFiles?: number | undefined
        }
      | undefined
  }
  readonly scratchpad: {
    readonly action: string
    readonly path?: string | undefined
    readonly content?: string | undefined
    readonly files?: readonly unknown[] | undefined
  }
  readonly search_tool_functions: {
    readonly mode?: string | undefined
    readonly resultCount?: number | undefined
    readonly detailsFunctions?: readonly { readonly name: string }[] | undefined
    /** As the agent reads it. */
    readonly found?: string | undefined
  }
  readonly wait: {
    /** "input" waits for work in the background, every other mode for time. */
    readonly mode: string
    /** Null without a limit. */
    readonly limitMs: number | null
    readonly timedOut?: true | undefined
    readonly targets?: readonly WaitTarget[] | undefined
  }
  readonly web_search: {
    readonly query?: string | undefined
    readonly results?: readonly SearchResult[] | undefined
    readonly images?: readonly SearchPicture[] | undefined
  }
  readonly news_search: { readonly query?: string | undefined }
  readonly search_library: { readonly query?: string | undefined }
  readonly open_url: {
    readonly url?: string | undefined
    /** What was read there. */
    readonly result?: unknown
  }
  readonly open_library_result: object
  readonly generate_image: { readonly prompt?: string | undefined }
  readonly edit_image: { readonly prompt?: string | undefined }
  readonly hook: {
    readonly name: string
    readonly status: string
    readonly content?: string | undefined
  }
  readonly cron: {
    readonly action: "schedule" | "cancel" | "update" | "list" | "clear"
    readonly prompt?: string | undefined
    readonly schedule?:
      | { readonly type: "cron"; readonly expression: string }
      | { readonly type: "interval"; readonly seconds: number }
      | undefined
    readonly loopId?: string | undefined
    readonly output?: string | undefined
  }
  readonly inspect_skill: {
    readonly skillDisplayName: string
    readonly skillSupportFileDisplayName?: string | undefined
    readonly plugin?: StepPlugin | undefined
  }
  readonly inspect_tool_output: { readonly sources: readonly ToolOutputSource[] }
  readonly process_tool_output: { readonly sources: readonly ToolOutputSource[] }
  readonly sub_workflow: {
    readonly name: string
    readonly subSteps: readonly { readonly title: string; readonly state: HarnessStepState }[]
  }
  readonly upgrade_sandbox: object
  readonly render_component: object
  readonly scheduled_task_action: object
  readonly generic_action: object
}

interface FileFields {
  readonly operations: readonly FileOperationDisplay[]
}

/** What one step did with one file. */
export interface FileOperationDisplay {
  /** Tells it apart from others on the same file. */
  readonly key?: string | undefined
  readonly operationType: "create" | "read" | "delete" | "replace"
  readonly uri: string
  /** Where a click on its name leads. */
  readonly href?: string | undefined
  readonly fileName: string
  readonly defaultOpen?: boolean | undefined
  readonly diffBlocks: readonly {
    readonly removed: string
    readonly added: string
    /** From 1, where it is known. */
    readonly oldStartLine?: number | undefined
    readonly newStartLine?: number | undefined
  }[]
  readonly linesAdded: number
  readonly linesRemoved: number
  /** Of the whole file, where it was written. */
  readonly originalContent?: string | undefined
  readonly modifiedContent?: string | undefined
  /** The first line that was read, from 1. */
  readonly lineStart?: number | undefined
  /** 0 when nobody counted. */
  readonly linesRead?: number | undefined
}

export interface StepConnector {
  readonly name: string
  /** By language. */
  readonly displayName?: Readonly<Record<string, string>> | undefined
  readonly iconUrl?: string | undefined
}

export interface StepPlugin {
  readonly name: string
  readonly displayName?: string | undefined
  readonly icon?: PluginIconRecord | undefined
}

export interface SearchResult {
  readonly title: string
  readonly url: string
  readonly favicon?: string | undefined
}

export interface SearchPicture {
  readonly title: string
  /** Of the picture. */
  readonly url: string
  /** On which it was found. */
  readonly pageUrl?: string | undefined
}

export interface ToolOutputSource {
  readonly connectorDisplayName: string
  readonly toolDisplayName: string
  readonly connectorIconUrl?: string | undefined
}

/** What has become of a process or an agent that a step has started. One that is "waiting" needs the user. */
export type WorkOutcome = "running" | "waiting" | "succeeded" | "failed" | "stopped" | "unknown"

export type WaitTarget =
  | { readonly kind: "background_process"; readonly processId: string; readonly label: string }
  | {
      readonly kind: "subagent"
      readonly subagentId: string
      readonly label: string
      readonly iconIndex?: number | undefined
    }
