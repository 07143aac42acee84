import type { CanvasRecord } from "./CanvasRecord.ts"

type CanvasVersion = Pick<CanvasRecord, "id" | "version"> | null | undefined

/** Of documents of one chat. Nothing is the same as no document. */
export const isSameCanvasVersion = (a: CanvasVersion, b: CanvasVersion): boolean =>
  a != null && a.id === b?.id && a.version === b.version
