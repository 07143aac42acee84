import type { ProjectStamp } from "#shared/desktop/agent-runtime/sessions.ts"
import type { UserContentInput } from "#shared/service/code/content.ts"
import type { CodeSession, NewSession } from "#shared/service/code/sessions.ts"
import type {
  AppServerConnectionPool,
  AppServerPublicState,
  AttachedAppServerSession,
  AttachedSessionManager,
  LocalSession,
  NotificationHub,
  ProjectStamps,
  RpcAppServerConnection,
  SessionCatalogue,
  TurnInput
} from "../../agent-runtime/index.ts"
import type { BotSessions } from "./bots/BotSessions.ts"

/**
 * The id that the runtime knows a session by. Each compaction gives a new one, while pages keep the id
 * that the session began with.
 */
export type AppServerSessionId = string & { readonly __appServerSessionId: true }

/** A project of this machine as the signed-in account sees it. */
export interface OwnedLocalProject {
  readonly id: string
  readonly name: string
  /** Resolved paths, the main folder first. */
  readonly rootPaths: readonly string[]
  /** The project in the cloud behind it. */
  readonly cloud?:
    | {
        readonly state: "backed"
        readonly projectId: string
        /** None has taken it yet. */
        readonly owner?: string | undefined
      }
    | { readonly state: "other_account" }
}

export interface ProjectFolders {
  readonly projectId: string
  readonly directoryPaths: readonly string[]
}

/** The files of messages, wherever the app keeps them. */
export interface AttachmentResolver {
  attachmentRoot(sessionId: string): Promise<string>
  attachmentUrl(fileId: string): Promise<string | null>
  /**
   * Gives a session what was staged under its key. It may have been started with the folder of that key,
   * which leads to its own from then on.
   */
  adoptStagedAttachmentsForSession(staged: {
    readonly sessionIdempotencyKey: string
    readonly sessionId: string
  }): Promise<void>
  /** For a copy of a session: it outlives the other one. */
  copySentAttachments(fromSessionId: string, toSessionId: string): Promise<void>
  commit(sent: SentAttachments): Promise<void>
  resolve(input: {
    readonly attachmentId: string
    readonly messageIdempotencyKey: string
    readonly sessionId: string
  }): Promise<ResolvedAttachment>
}
export interface SentAttachments {
  readonly attachmentIds: readonly string[]
  readonly messageIdempotencyKey: string
  readonly sessionId: string
}
export type ResolvedAttachment =
  | {
      readonly ok: true
      readonly value: {
        readonly path: string
        readonly name: string
        readonly mimeType: string
        /** In bytes. */
        readonly size: number
      }
    }
  | { readonly ok: false; readonly error: { readonly type: string; readonly message: string } }

/** What the rest of the app tells the backend. */
export interface LocalBackendHost {
  /** Whom local projects belong to: the signed-in account. */
  readonly owner: () => Promise<string | null>
  /** The cloud's list for sessions without a project. */
  readonly systemDefaultProjectId: () => Promise<string | null>
  /** A new folder for work that belongs to no project. */
  readonly makeScratchFolder: () => Promise<string>
  /** Without it, messages carry no files. */
  readonly attachments?: AttachmentResolver | undefined
  /** What bots have started here. */
  readonly botSessions: BotSessions
  /** By a creation's key, the session that it has made. Kept over restarts. */
  readonly createdSessions?: {
    readonly get: (idempotencyKey: string) => string | undefined
    readonly keyOf: (codeSessionId: string) => string | undefined
    readonly set: (idempotencyKey: string, codeSessionId: string) => void
  }
}

/**
 * The coding backend of this machine, as its rooms see each other. Each has a room's whole work behind
 * it; here stands only what others ask of it. Nobody may call another while being constructed.
 */
export interface LocalBackend {
  readonly host: LocalBackendHost
  readonly isClosed: () => boolean

  readonly connectionPool: AppServerConnectionPool
  readonly catalogueConnection: () => Promise<RpcAppServerConnection>
  /** Asks running processes until one answers, and starts none: then there is no answer. */
  readonly fromFirstLiveProcess: <Answer>(
    ask: (connection: RpcAppServerConnection) => Promise<Answer>,
    options?: {
      readonly first?: RpcAppServerConnection | undefined
      readonly onFailure?: (connection: RpcAppServerConnection, failure: unknown) => void
    }
  ) => Promise<Answer | undefined>

  readonly catalogue: SessionCatalogue
  readonly attachedSessions: AttachedSessionManager
  readonly notifications: NotificationHub
  readonly leases: SessionLeases
  readonly spares: SpareSessions

  readonly appServerSessionId: (codeSessionId: string) => AppServerSessionId
  readonly codeSessionId: (appServerSessionId: string) => string
  /** The session as pages list it. */
  readonly sessionFor: (
    state: AppServerPublicState,
    projectId: string,
    codeSessionId: string
  ) => CodeSession

  readonly projects: LocalProjects
  readonly worktrees: Worktrees
  readonly skills: Skills
  readonly creation: SessionCreation
  readonly publishing: SessionPublishing
  readonly retirement: SessionRetirement
  readonly storage: { readonly bind: (connection: RpcAppServerConnection) => void }
  readonly importJobs: {
    readonly bindImportJobNotifications: (connection: RpcAppServerConnection) => void
  }
}

/** Which process works with a session. */
export interface SessionLeases {
  /** Settles once the leases have been read the first time. */
  readonly ready: Promise<void>
  start(): void
  /** Another holds it, so that it must not be opened here. */
  isLocked(appServerSessionId: AppServerSessionId, codeSessionId: string): boolean
  rebind(connection: RpcAppServerConnection): void
  forget(appServerSessionId: AppServerSessionId): void
}

/** A session that waits, opened, for the next one that somebody begins. It shows nowhere. */
export interface SpareSessions {
  isSpare(codeSessionId: string): boolean
  /** The one for this project, if it works in that folder. */
  claim(projectId: string, cwd: string): Promise<AttachedAppServerSession | null>
  isFor(projectId: string): boolean
  /** Opens one in the background, unless it is there. */
  warm(projectId: string): void
  drop(): void
}

export interface LocalProjects {
  /** All that the account may see. */
  projects(): Promise<readonly OwnedLocalProject[]>
  /** The same as far as no process has to be started. */
  projectsIfLive(): Promise<readonly OwnedLocalProject[]>
  invalidateProjects(): void
  createLocalProject(rootPath: string, name: string): Promise<OwnedLocalProject>
  /** A merged project goes on under the id of the one that has it now. */
  currentProjectId(projectId: string): Promise<string>
  projectFolders(): Promise<readonly ProjectFolders[]>
  /** Where the project's sessions may run. */
  projectCwds(projectId: string): Promise<readonly string[]>
  expandProjects(
    projects: readonly ProjectFolders[]
  ): Promise<readonly { readonly projectId: string; readonly projectCwds: readonly string[] }[]>
  /** Of sessions without a project. Fails when there is none. */
  projectlessProjectId(): Promise<string>
  projectStamps(): Promise<ProjectStamps | null>
  /** Where a new session works. */
  cwd(projectId: string): Promise<string>
  canonicalCwd(folder: string): Promise<string>
  directoryPaths(projectId: string): Promise<readonly string[]>
  mainFolderProjectId(cwd: string): Promise<string | undefined>
  sessionProject(projectId: string): Promise<ProjectStamp | null>
  accessRoots(projectId: string, cwd: string): Promise<readonly string[]>
  sessionFolders(projectId: string, cwd: string | null | undefined): Promise<readonly string[]>
  moveTarget(projectId: string): Promise<ProjectStamp>
  claimSpare(projectId: string): Promise<AttachedAppServerSession | null>
}

export interface WorktreeListing {
  readonly repositoryBranch: string | null
  readonly repositoryCwd: string | null
  readonly repositoryMappedCwd: string | null
  readonly repositoryRoot: string | null
  readonly worktrees: readonly {
    readonly cwd: string
    readonly branch: string | null
    readonly changes?: { files: number; insertions: number; deletions: number } | null | undefined
  }[]
}

export interface Worktrees {
  listWorktrees(projectCwd: string, includeDetails?: boolean): Promise<WorktreeListing>
  listProjectCwdsOrFallback(projectCwd: string): Promise<readonly string[]>
}

/** Where skills and plugins of this machine lie. Both null for those that belong to no project. */
export interface SkillCheckout {
  readonly projectId: string | null
  readonly directoryPath: string | null
}

export interface Skills {
  /** Gives the skill's name in the session. */
  importRegistrySkill(session: AttachedAppServerSession, skillId: string): Promise<string>
  /** Refuses folders that are not the project's own. The runtime's requests take `params`. */
  skillCheckout(place: {
    readonly projectId?: string | null | undefined
    readonly directoryPath?: string | null | undefined
  }): Promise<{
    readonly checkout: SkillCheckout
    readonly params: { readonly projectRoot?: string; readonly trustWorkspace?: true }
  }>
  /** Every folder of every project. */
  linkedCheckouts(): Promise<
    readonly { readonly projectId: string; readonly directoryPath: string }[]
  >
}

/** Brings a skill that a message names into the session, and gives its name there. */
export type SkillImporter = (skillId: string) => Promise<string>

export interface SessionCreation {
  /** The same request a second time gives the same session. */
  create(
    input: NewSession,
    /** Another folder than the project's. */
    cwd?: string
  ): Promise<CodeSession>
  /** It shows in no list, count or notification yet. */
  isBeingCreated(codeSessionId: string): boolean
  /** What only this app knows of a session that it made. */
  originOf(codeSessionId: string): Pick<CodeSession, "idempotencyKey">
  forget(codeSessionId: string): void
  turnInput(
    content: readonly UserContentInput[],
    sessionId: string,
    messageIdempotencyKey: string,
    skills: SkillImporter
  ): Promise<TurnInput>
  importSkills(sessionId: string): SkillImporter
  /** Never fails: the message is sent. */
  commitAttachments(
    sessionId: string,
    messageIdempotencyKey: string,
    content: readonly UserContentInput[]
  ): Promise<void>
  readLocalHistoryUntil(
    sessionId: string,
    covers: (state: AppServerPublicState) => boolean
  ): Promise<LocalSession>
}

export interface SessionPublishing {
  /** A page follows the session. */
  isViewed(codeSessionId: string): boolean
  /** Opens a session that is looked at, as soon as it is free. */
  warmFreed(codeSessionId: string): void
  /** Nothing when this is what was published last. */
  publishSessionUpdated(session: CodeSession): void
  publishSession(sessionId: string): Promise<void>
  publishStoredOnce(sessionId: string): void
  publishAttachedSession(
    active: AttachedAppServerSession,
    change: { readonly projectChanged: boolean }
  ): Promise<void>
  followProcessChanges(connection: RpcAppServerConnection): void
  releaseProcessFollower(connection: RpcAppServerConnection, knownProcessId?: number): void
  listenToSessionStates(connection: RpcAppServerConnection): void
  /** A deleted session's last record is not kept. */
  forget(codeSessionId: string): void
  close(): void
}

export interface SessionRetirement {
  /** The archived session lets go of its runtime as soon as it rests. */
  releaseWhenIdle(codeSessionId: string): Promise<void>
  /** The same for one that waits for it already. */
  releaseArchivedRuntimeIfIdle(codeSessionId: string): Promise<void>
  /** The runtime has archived a session by itself, or taken it back. */
  syncArchived(id: string, archived: boolean): Promise<CodeSession>
}
