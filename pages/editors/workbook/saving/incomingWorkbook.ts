/*
 * Decides what a workbook brought by the document means to an editor that may have saves under
 * way. The checks go from the pending save over the acknowledged ones to the displayed workbook,
 * and the first match wins. Nothing is stored here: the caller gets the shortened list of saves
 * back and has to keep it.
 */
import type { WorkbookIdentity } from "./editBatch.ts"

export interface PendingSave {
  readonly candidateWorkbookBase64: string
  readonly source: WorkbookIdentity
}

export interface AcknowledgedSave {
  readonly saved: WorkbookIdentity
  readonly superseded: WorkbookIdentity
}

interface KnownWorkbooks {
  readonly acknowledged: readonly AcknowledgedSave[]
  readonly displayed: WorkbookIdentity
  readonly pendingSave: PendingSave | null
}

/** The first correction of a version makes another one, with the same bytes. */
const isSameWorkbook = (one: WorkbookIdentity, other: WorkbookIdentity): boolean =>
  one.contentBase64 === other.contentBase64

export type IncomingWorkbook =
  | { readonly kind: "unacknowledged" | "displayed" | "new" }
  | { readonly kind: "acknowledged"; readonly acknowledged: readonly AcknowledgedSave[] }

/** Whether a workbook that the document brings is our own save, an older state, or another one. */
export function classifyIncomingWorkbook(
  { acknowledged, displayed, pendingSave }: KnownWorkbooks,
  incoming: WorkbookIdentity
): IncomingWorkbook {
  // Our save can arrive before it is acknowledged. It counts only while the source of that save is
  // still what is displayed.
  if (
    pendingSave?.candidateWorkbookBase64 === incoming.contentBase64 &&
    pendingSave.source.canvaId === incoming.canvaId &&
    isSameWorkbook(pendingSave.source, displayed)
  ) {
    return { kind: "unacknowledged" }
  }
  const arrived = acknowledged.find(({ saved }) => isSameWorkbook(saved, incoming))
  if (arrived) {
    return { kind: "acknowledged", acknowledged: acknowledged.filter((save) => save !== arrived) }
  }
  // A state that one of our saves has replaced comes late, and must not pass for new.
  if (acknowledged.some(({ superseded }) => isSameWorkbook(superseded, incoming))) {
    return { kind: "unacknowledged" }
  }
  return { kind: isSameWorkbook(displayed, incoming) ? "displayed" : "new" }
}
