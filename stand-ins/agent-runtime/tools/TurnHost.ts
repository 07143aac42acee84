import type { ClientToolPermission } from "#shared/desktop/agent-runtime/appRequests.ts"
import type {
  AppServerApprovalDecision,
  AppServerCallbackOutput,
  AppServerGrantScope,
  AppServerQuestion
} from "#shared/desktop/agent-runtime/callbacks.ts"
import type { BackgroundProcess } from "./commands/BackgroundProcess.ts"
import type { McpServers } from "./mcp/McpServers.ts"
import type { ToolSettings } from "./permissions/ToolSettings.ts"

/**
 * All that a script and its tools may do in one turn.
 * The runtime makes one for each turn; scripts never see the store, the connection or other sessions.
 *
 * What only adds or changes an entry returns at once. What waits for somebody rejects with
 * `signal.reason` once the turn has been stopped; a script lets that pass through.
 */
export interface TurnHost {
  /** The newest id of the conversation: `compact` changes it. */
  readonly sessionId: string
  readonly turnId: string
  /** Whether the runtime ended in the middle of this turn, which now runs from its beginning. */
  readonly isBegunAgain: boolean
  /** Fires when the turn is interrupted, also because the runtime ends. */
  readonly signal: AbortSignal
  /** An absolute path that exists. A session without a folder has an empty one of its own. */
  readonly cwd: string
  /** The folders in which the agent may work: `cwd`, workspace roots and access roots. */
  readonly roots: readonly string[]
  /** For what is too long for an entry; it is made when something is put there. */
  readonly resultsFolder: string
  /** What may run without a question, as chosen now: it can change during the turn. */
  readonly approvalPolicy: ApprovalPolicy
  readonly settings: ToolSettings
  /** Origins of websites that the agent may open and read without a question. */
  readonly trustedWebsites: readonly string[]

  readonly prompt: UserInput
  /** Messages that came in since the last call. Those count as read, and are given only once. */
  readonly takeSteers: () => readonly UserInput[]

  /** Whether the history has this text already, from before the turn was begun again. True once for each. */
  readonly hasWritten: (type: "message" | "reasoning", text: string) => boolean
  /** Begins an assistant message, or what the agent thinks before one. */
  readonly openText: (type: "message" | "reasoning") => TextEntry
  /** `toolCallId` is given when a hook before the tool has named it already. */
  readonly openEffect: (detail: EffectDetail, toolCallId?: string) => EffectEntry
  /** Adds the line of a hook to the history. */
  readonly addNotice: (notice: HookNotice) => void
  /** Tells the window something that belongs to no history. */
  readonly warn: (warning: Warning) => void
  /** Shown while the model is asked again; `undefined` once it answers. */
  readonly setRetrying: (retrying: Retrying | undefined) => void

  /** Opens a callback and waits for its answer. "cancel_turn" also interrupts the turn, and so rejects. */
  readonly ask: (question: Ask) => Promise<AskEnd>
  readonly grants: Grants

  /**
   * Starts a helper with a session of its own, which shows `task` as its first message.
   * When it ends, the runtime adds its "agent_result" to this history.
   */
  readonly startChild: (child: ChildOrder) => ChildSession
  /** Asks the app for a session beside this one, which belongs to the user. Rejects when it starts none. */
  readonly startSession: (order: SessionOrder) => Promise<StartedSession>
  readonly backgroundProcesses: {
    /** Those of the session, ended ones too. */
    readonly list: () => readonly BackgroundProcess[]
    /** Lists one more with the session, which ends it when the session stops. */
    readonly add: (process: BackgroundProcess) => void
  }

  /** Tools that the desktop offers, as its start options named them. */
  readonly clientTools: ClientTools
  /** The servers of the settings and plugins, shared by all sessions of the runtime. */
  readonly mcpServers: McpServers

  /** Puts a summary in place of the conversation so far, as when the context window is full. */
  readonly compact: () => Promise<void>
  readonly loops: {
    readonly add: (loop: { readonly prompt: string; readonly intervalSeconds: number }) => {
      readonly id: string
    }
    readonly remove: (loopId: string) => void
  }
  /** The runtime writes the notices of a goal, and begins a new turn while it is not met. */
  readonly goal: {
    readonly set: (objective: string) => void
    /** The agent says that it is met. Does nothing without one. */
    readonly complete: () => void
    /** Whether this turn should go on with it: the user may have paused or changed it, or the budget is spent. */
    readonly isOpen: () => boolean
  }
  /** A pull or merge request that turned up in the work. */
  readonly addArtifact: (artifact: {
    readonly externalUrl: string
    readonly displayTitle?: string
  }) => void

  /** Ends the whole runtime at once, as a fault of its own would. */
  readonly crash: () => never
}

/** Ends the turn as failed; `code` and `message` stand in its `error`. Any other error is "internal_error". */
export class TurnFailed extends Error {
  readonly code: string
  readonly data: Readonly<Record<string, unknown>>

  constructor(code: string, message: string, data: Readonly<Record<string, unknown>> = {}) {
    super(message)
    this.name = "TurnFailed"
    this.code = code
    this.data = data
  }
}

/** "ask" asks before each change and command, "auto" only before commands that may do harm, "full" never. */
export type ApprovalPolicy = "ask" | "auto" | "full"

export interface UserInput {
  /** Of its entry in the history. */
  readonly entryId: string
  /** All that the agent reads of it: text blocks, resources and what apps told. */
  readonly text: string
  /** Absolute paths of what was attached. */
  readonly files: readonly string[]
  /** Of a message that a loop has sent. */
  readonly loopId?: string | undefined
}

/** Text that grows. It ends by itself when the turn ends. */
export interface TextEntry {
  readonly entryId: string
  readonly write: (piece: string) => void
  /** `isRetriedDraft`: the model broke off here and was asked again. */
  readonly end: (options?: { readonly isRetriedDraft?: boolean }) => void
}

/** One use of a tool. Cancelled by itself when the turn ends before it has. */
export interface EffectEntry {
  readonly entryId: string
  readonly toolCallId: string
  /** Adds what was not known when it began, such as the child session. */
  readonly describe: (detail: Partial<EffectDetail>) => void
  /** It begins as "pending". `outputText` and `display` stay as they are where the new state has none. */
  readonly setState: (state: EffectState) => void
  /** Adds to the end of `outputText`. */
  readonly appendOutput: (text: string) => void
}

/** What `detail` and `state` of an effect's entry hold; see `effectFields` of the wire. */
export interface EffectDetail {
  readonly kind: string
  readonly toolName: string
  readonly input: Readonly<Record<string, unknown>>
  readonly pluginName?: string
  readonly display?: { readonly message: string }
  readonly childSessionId?: string
}

export interface EffectState {
  readonly status:
    | "pending"
    | "running"
    | "blocked"
    | "completed"
    | "failed"
    | "cancelled"
    | "skipped"
  readonly output?: unknown
  readonly outputText?: string
  readonly error?: { readonly message: string }
  readonly display?: { readonly warnings?: readonly string[]; readonly approvalNote?: string }
}

export interface HookNotice {
  readonly message: string
  /** `scope` and `toolCallId` belong to a hook around one tool. */
  readonly detail: {
    readonly hookName: string
    readonly status?: string
    readonly content: string
    readonly scope?: "pre_tool" | "post_tool"
    readonly toolCallId?: string
  }
}

export type Warning =
  /** A toast. */
  | { readonly code: "info" | "warning" | "error"; readonly message: string }
  | { readonly code: "integration"; readonly message: string }
  | { readonly code: "hook"; readonly message: string; readonly notice: HookNotice }

export interface Retrying {
  readonly attempt: number
  readonly reason: string
  /** Milliseconds since the epoch. */
  readonly nextAttemptAt: number
}

export interface Ask {
  /** The effect it is about. */
  readonly relatedEntryId?: string
  readonly detail:
    | {
        readonly kind: "approval"
        readonly effect: {
          readonly toolName: string
          readonly kind: string
          readonly input: Readonly<Record<string, unknown>>
          readonly display: { readonly summary: string; readonly content?: string }
        }
        /** It was allowed before, and cut off. */
        readonly mayHaveRun?: true
        readonly choices: readonly ApprovalChoice[]
        readonly requiredPermissions: readonly { readonly sessionPattern: string }[]
        /** What each choice would store. */
        readonly grantScopes?: Readonly<
          Partial<Record<ApprovalChoice, readonly AppServerGrantScope[]>>
        >
      }
    | { readonly kind: "user_input"; readonly questions: readonly AppServerQuestion[] }
}

export type ApprovalChoice = Exclude<AppServerApprovalDecision, "cancel_turn">

export type AskEnd =
  | { readonly status: "answered"; readonly output: AppServerCallbackOutput }
  | { readonly status: "expired" | "cancelled"; readonly reason?: string }

/** What the user has allowed beyond one call. */
export interface Grants {
  /** Those of this session, of its parents, and the permanent ones of this home. */
  readonly list: () => readonly AppServerGrantScope[]
  readonly add: (
    grants: readonly AppServerGrantScope[],
    until: "session" | "always"
  ) => Promise<void>
}

export interface ChildOrder {
  /** Its name in the agent path, such as "reviewer". */
  readonly agent: string
  readonly task: string
  /** Works in the child's own turn, and gives its answer. */
  readonly run: (turn: TurnHost) => Promise<string>
}

export interface ChildSession {
  readonly sessionId: string
  readonly agentPath: string
  /** Never rejects. A stopped turn stops its children. */
  readonly result: Promise<ChildResult>
}

export interface ChildResult {
  readonly outcome: "completed" | "failed" | "cancelled"
  /** Why it failed or was stopped. */
  readonly message: string
  readonly output: string
}

export interface SessionOrder {
  readonly prompt: string
  readonly title: string
}

export interface StartedSession {
  readonly sessionId: string
  readonly title?: string | undefined
  readonly url?: string | undefined
}

export interface ClientTools {
  readonly list: readonly ClientTool[]
  /** Whom a call concerns, as far as the desktop knows. */
  readonly resolvePermission: (
    name: string,
    input: Readonly<Record<string, unknown>>
  ) => Promise<ClientToolPermission>
  readonly call: (
    name: string,
    input: Readonly<Record<string, unknown>>
  ) => Promise<
    | { readonly output: unknown }
    | { readonly error: { readonly code: string; readonly message: string } }
  >
}

export interface ClientTool {
  /** Module, dot, tool. */
  readonly name: string
  readonly description?: string | undefined
  readonly inputSchema?: unknown
}
