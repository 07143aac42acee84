import type { CanvasRecord } from "./CanvasRecord.ts"

type CanvasVersion = Pick<CanvasRecord, "id" | "version">

/** Of documents of one chat. */
export const isSameCanvasVersion = (a: CanvasVersion, b: CanvasVersion): boolean =>
  a.id === b.id && a.version === b.version
