import type { Helper } from "#desktop-shell"
import type { FromFilesLayer, ToFilesLayer, Verdict } from "#shared/desktop/files-layer/messages.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import type { FailureReportsOptions } from "./FailureReports.ts"
import type { RelayedCall } from "./readRelayedCall.ts"

/** The process, as far as the host has to do with it. */
export type FilesLayerProcess = Pick<Helper, "on" | "post" | "kill">

export type CallId = FromFilesLayer<"change_set">["callId"]

/** What the user chose, and how long they took. It goes with the call's answer. */
export type ApprovalDiagnostics = Readonly<Record<string, unknown>>

/** What the user has answered since the same call came last. */
export type TakenAnswer =
  | { readonly type: "approved" | "read_allowed"; readonly approval: ApprovalDiagnostics }
  | { readonly type: "rejected"; readonly approval: ApprovalDiagnostics; readonly words?: string }
  | {
      readonly type: "read_denied"
      readonly approval: ApprovalDiagnostics
      readonly words?: string
      /** Of the disk. */
      readonly files: readonly string[]
    }

interface Asked {
  /** Null when no tool call asks. */
  readonly call: RelayedCall | null
  readonly mountedRoot: MountedRoot
  readonly recordedAnswer: TakenAnswer | null
}
export type ChangeSetToRule = Asked &
  Omit<FromFilesLayer<"change_set">, "kind" | "requestId"> & {
    /** For an answer that turns out to count only now. */
    readonly reportApproval?: (approval: ApprovalDiagnostics) => void
  }
export type ProtectedReadsToRule = Asked &
  Omit<FromFilesLayer<"protected_reads">, "kind" | "requestId">

/** A verdict, and what follows from it later. */
export interface Ruling {
  readonly verdict: Verdict
  /** Opens the folders that an approval for the chat or the project took in. Gives their disk paths. */
  readonly addFolders?: () => Promise<readonly string[]>
  /** What an undo of the changes is called. */
  readonly readUndoTitle?: () => Promise<string | null>
  /** Called once: the changes stand and are filed, are taken back, or never come. */
  readonly onFinished?: () => void
}

export type Downloaded = Pick<ToFilesLayer<"downloaded">, "outcome" | "files">

export interface FilesLayerHostOptions extends FailureReportsOptions {
  /** The real path, as a folder's grant has it: nothing here follows a link. */
  readonly folderPath: MountedRoot
  /** Read by the folder session. */
  readonly inputs: Readonly<Record<string, unknown>>
  readonly approvedProtectedFiles: readonly string[]
  /** The account's own. Without it nothing can be undone, and what a call leaves half done stays so. */
  readonly undoFolder?: string
  readonly fork: () => FilesLayerProcess
  /** The user's answer to a call that was asked about. It is given once. */
  readonly takeRecordedAnswer?: (
    call: RelayedCall & { readonly toolCallId: string }
  ) => Promise<TakenAnswer | null>
  readonly ruleOnChangeSet: (changeSet: ChangeSetToRule) => Promise<Ruling>
  readonly ruleOnProtectedReads: (reads: ProtectedReadsToRule) => Promise<Verdict>
  /** Puts bytes where the service wants them. */
  readonly upload: (upload: {
    readonly url: string
    readonly headers: Readonly<Record<string, string>>
    readonly bytes: Uint8Array
    readonly signal: AbortSignal
  }) => Promise<ToFilesLayer<"uploaded">["outcome"]>
  /** Fetches the files that a shell call was given along. */
  readonly download: (download: {
    readonly files: readonly { readonly path: string; readonly url: string }[]
    readonly signal: AbortSignal
  }) => Promise<Downloaded>
  readonly moveToTrash: (diskPath: string) => Promise<void>
}
