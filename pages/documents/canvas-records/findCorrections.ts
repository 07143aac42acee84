import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"

/** Somebody's corrections of a version, if there are any. The service keeps one such version for each. */
export const findCorrections = (
  versions: readonly CanvasRecord[],
  canva: CanvasRecord
): CanvasRecord | undefined =>
  versions.find(
    ({ role, parentId, parentVersion }) =>
      role === "user" && parentId === canva.id && parentVersion === canva.version
  )
