import type { AttachmentStore } from "../attachments/AttachmentStore.ts"
import type { LocalCode } from "../local/LocalCode.ts"

/** The files of messages to sessions of this machine: those of the signed-in account. */
export type CodeAttachments = Pick<
  AttachmentStore,
  "requestUploads" | "confirm" | "store" | "deleteSessionAttachments"
>

/** Has the coding backend of this machine, and starts it when somebody needs it. */
export interface LocalCodeProvider {
  /** Null when none runs and none may start. */
  getOrStart(): Promise<LocalCode | null>
  getRunningBackend(): LocalCode | null
  /** Whether coding on this machine is allowed at all. It need not run. */
  canOfferLocalHost(): boolean | Promise<boolean>
  supportsAnnotations(): boolean | Promise<boolean>
  isClosed(): boolean
}

/** What each procedure knows of the request that it answers. */
export interface CodeRequestContext {
  readonly attachments: CodeAttachments
  /** Headers of the page's request that go on to the cloud. */
  readonly forwardedHeaders: Readonly<Record<string, string>>
  readonly localCodeProvider: LocalCodeProvider
  /** Ends when nobody reads the answer any more. */
  readonly signal: AbortSignal
}
