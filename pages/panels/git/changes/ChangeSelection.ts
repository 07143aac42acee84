import type { ChangeGroup } from "#shared/desktop/modules/index.ts"

/** One change of the working copy. A file can have several: one that is staged, and what came after it. */
export interface ChangeSelection {
  readonly group: ChangeGroup
  readonly path: string
}
