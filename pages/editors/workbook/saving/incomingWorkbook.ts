import { normalizeWorkbookBase64 } from "../../../documents/canvas-records/index.ts"
import type { WorkbookIdentity } from "./editBatch.ts"

export interface DisplayedWorkbook extends WorkbookIdentity {
  readonly name: string
}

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

const isSameWorkbook = (one: WorkbookIdentity, other: WorkbookIdentity): boolean =>
  one.canvaId === other.canvaId &&
  one.canvaVersion === other.canvaVersion &&
  one.contentBase64 === other.contentBase64

/** Of what the grid shows, which has to be the text that is saved. */
export function displayedWorkbookIdentity(
  { canvaId, canvaVersion, contentBase64: displayed }: DisplayedWorkbook,
  contentBase64: string
): WorkbookIdentity {
  if (displayed !== normalizeWorkbookBase64(contentBase64)) {
    throw new Error("The displayed spreadsheet does not match the workbook selected for autosave.")
  }
  return { canvaId, canvaVersion, contentBase64: displayed }
}

export type IncomingWorkbook =
  | { readonly kind: "unacknowledged" | "displayed" | "new" }
  | { readonly kind: "acknowledged"; readonly acknowledged: readonly AcknowledgedSave[] }

/** Whether a workbook that the document brings is our own save, an older state, or another one. */
export function classifyIncomingWorkbook(
  { acknowledged, displayed, pendingSave }: KnownWorkbooks,
  incoming: WorkbookIdentity
): IncomingWorkbook {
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
  if (acknowledged.some(({ superseded }) => isSameWorkbook(superseded, incoming))) {
    return { kind: "unacknowledged" }
  }
  return { kind: isSameWorkbook(displayed, incoming) ? "displayed" : "new" }
}
