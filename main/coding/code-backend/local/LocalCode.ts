import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { AnswerOf, InputOf, Operations } from "../contract/operations.ts"
import type { OwnedLocalProject } from "./LocalBackend.ts"
import type { ProjectLinks } from "./projects/ProjectLinks.ts"

type Sessions = CodeContract["sessions"]

export interface LocalEvent<Data> {
  /** Whoever comes back goes on after it. */
  readonly id: string
  readonly data: Data
}

/** What an MCP server of this machine says of a resource, and which server that is. */
export interface LocalMcpAppResource {
  readonly contents: readonly unknown[]
  readonly source:
    | { readonly kind: "plugin"; readonly pluginName: string; readonly pluginRoot: string }
    | { readonly kind: "server"; readonly fingerprint: string }
}

/** Answers for sessions of this machine. Each operation has the input and the answer of its route. */
export interface LocalSessions extends Operations<
  Sessions,
  | "list"
  | "listPinned"
  | "count"
  | "byId"
  | "listSubagents"
  | "messages"
  | "resolveMessageResources"
  | "hasEarlierConversation"
  | "create"
  | "update"
  | "setPinned"
  | "setArchived"
  | "setSeen"
  | "moveToProject"
  | "listCheckouts"
  | "relocate"
  | "fork"
  | "compact"
  | "summarizeConversation"
  | "cancel"
  | "delete"
  | "sendMessage"
  | "steerMessage"
  | "enqueueMessage"
  | "replaceQueuedMessage"
  | "saveQueuedMessageEdit"
  | "cancelQueuedMessageEdit"
  | "steerQueuedMessage"
  | "removeQueuedMessage"
  | "resumeQueue"
  | "interrupt"
  | "retryTurn"
  | "editMessage"
  | "respondToCallback"
  | "setGoal"
  | "clearGoal"
  | "pauseGoal"
  | "resumeGoal"
  | "createLoop"
  | "updateLoop"
  | "deleteLoop"
  | "stopSubagents"
  | "stopBackgroundProcess"
  | "callMcpAppTool"
  | "listArtifacts"
  | "listWorktrees"
  | "markArtifactsViewed"
  | "syncArtifacts"
  | "runArtifactAction"
  | "listSubscriptions"
  | "setSubscription"
> {
  /** Both end with the signal. */
  subscribe(
    input: InputOf<Sessions["events"]>,
    signal: AbortSignal
  ): AsyncIterable<LocalEvent<AnswerOf<Sessions["events"]>>>
  startQueuedMessageEdit(
    input: InputOf<Sessions["startQueuedMessageEdit"]>,
    signal: AbortSignal
  ): AsyncIterable<LocalEvent<AnswerOf<Sessions["startQueuedMessageEdit"]>>>
  readBackgroundProcessOutput(input: {
    readonly sessionId: string
    readonly processId: string
    readonly fromEnd: boolean
    /** In bytes, like `maxBytes`. */
    readonly cursor: number
    readonly maxBytes?: number | undefined
    /** How long the answer may wait for new output. */
    readonly waitMs: number
  }): Promise<AnswerOf<Sessions["backgroundProcessOutput"]>>
  readMcpAppResource(input: InputOf<Sessions["readMcpAppResource"]>): Promise<LocalMcpAppResource>
}

/** The projects that the runtime keeps, as the signed-in account sees them. */
export interface LocalProjectRoutes {
  list(): Promise<readonly OwnedLocalProject[]>
  create(rootPath: string, name: string): Promise<OwnedLocalProject>
  remove(projectId: string): Promise<void>
  rename(projectId: string, name: string): Promise<OwnedLocalProject>
  setRoots(projectId: string, rootPaths: readonly string[]): Promise<OwnedLocalProject>
  setCloud(
    projectId: string,
    cloudProjectId: string,
    owner: string | undefined
  ): Promise<OwnedLocalProject>
  /** Forgets a cloud project that is gone. */
  retireCloud(cloudProjectId: string): Promise<void>
}

/** Folders of this machine, and the projects they belong to. */
export type LocalProjectLinks = Pick<
  ProjectLinks,
  "inspectRoot" | "resolveRoot" | "savedLink" | "link" | "unlink"
>

/** What the routes ask of the coding backend of this machine while it runs. */
export interface LocalCode {
  readonly sessionRoutes: LocalSessions
  readonly gitRoutes: Operations<CodeContract["git"], "checkouts">
  readonly localProjects: LocalProjectRoutes
  readonly projectLinks: LocalProjectLinks
  readonly config: Operations<
    CodeContract["sessionConfig"],
    | "listModels"
    | "setModel"
    | "listApprovalPolicies"
    | "setApprovalPolicy"
    | "listSkills"
    | "listHostSkills"
    | "readHostSkill"
    | "writeHostSkill"
    | "setHostSkillEnabled"
    | "deleteHostSkill"
    | "listHostPlugins"
    | "readHostPluginDetails"
    | "setHostPluginEnabled"
  >
  readonly imports: Operations<CodeContract["imports"], "start">
  readonly pendingAsks: Operations<CodeContract["pendingAsks"], "list" | "history" | "answer">
  /** Whom local projects belong to. Null when that can't be told. */
  owner(): Promise<string | null>
  /** The list of sessions without a project. Fails when there is none. */
  projectlessProjectId(): Promise<string>
}
