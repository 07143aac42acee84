import type { RevealRequest } from "../../../base/code-editor/index.ts"
import { PageStore } from "../../../service/account-change/index.ts"

export interface SelectionToShow {
  readonly workspaceKey: string
  readonly path: string
  readonly range: RevealRequest
}

/** The passage for which a file was opened last. Each new record is shown, also the same passage again. */
export const selectionToShow = new PageStore<SelectionToShow | null>(null)
