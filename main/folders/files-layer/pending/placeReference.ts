import { toMountPath } from "../../mount-paths/index.ts"
import { copyMetadata } from "./copies.ts"
import { layerError, symlinkError } from "./layerErrors.ts"
import { isGone, type PendingEntry, type PresentEntry, type ViewStat } from "./PendingEntry.ts"
import { placeOver } from "./placeOver.ts"

/** Whether a moved or copied entry may take the place of what stands at its target. */
export function refuseTarget({
  stat,
  sourceKey,
  targetKey,
  operation
}: {
  readonly stat: Pick<ViewStat, "isFile" | "isDirectory" | "isSymbolicLink">
  readonly sourceKey: string
  readonly targetKey: string
  readonly operation: "mv" | "cp"
}): void {
  if (stat.isDirectory) {
    const words = operation === "mv" ? "mv" : "is a directory, cp"
    throw layerError("EISDIR", `${words} '${toMountPath(sourceKey)}'`)
  }
  if (operation === "mv" || stat.isFile) return
  if (stat.isSymbolicLink) throw symlinkError("cp", targetKey)
  throw layerError("EACCES", `cannot copy over special file '${toMountPath(targetKey)}'`)
}

/** What is pending at the target once the entry has landed there. Null when nothing is any more. */
export function placeReference({
  current,
  moving,
  diskPath
}: {
  readonly current: PendingEntry | null
  readonly moving: PresentEntry
  /** Of the target. */
  readonly diskPath: string
}): PresentEntry | null {
  const gone = isGone(current) ? current : null
  const away = gone?.kind === "moved_away" ? gone : null
  const isBack = moving.origin?.type === "moved" && moving.origin.key === diskPath
  if (moving.kind === "special") {
    return isBack && away !== null ? null : { ...moving, replaced: gone }
  }
  const { origin } = moving
  if (origin === null) return placeOver(gone, moving)
  if (moving.kind === "file" && origin.type === "copied") {
    const metadata = copyMetadata({ copy: moving, origin, gone })
    return { ...moving, replaced: gone, metadata }
  }
  return isBack && away !== null
    ? { ...moving, onDisk: away.onDisk, origin: null, replaced: null }
    : { ...moving, replaced: gone }
}
