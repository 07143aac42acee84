import { posix } from "node:path"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import { isLocalMountPath, toFolderPath } from "../../mount-paths/index.ts"
import type { PendingChanges } from "./createPendingChanges.ts"
import { type Place, statOf, type View } from "./createView.ts"
import type { LayerDisk } from "./LayerDisk.ts"
import { fsError, symlinkError } from "./layerErrors.ts"
import { joinKey, namesIn } from "./PendingTree.ts"

/** As many as systems follow before they give up. */
const MAX_LINKS = 40

export interface ResolvedPath {
  readonly key: string
  /** What stands there, when that had to be looked up. */
  readonly place?: Place
}

export interface PathResolver {
  /**
   * The key at which a tool's path ends, by way of the links in it. A link that leads out of the mount is
   * followed by nobody.
   */
  readonly resolve: (
    path: string,
    operation: string,
    options: { readonly followsLast: boolean }
  ) => Promise<ResolvedPath>
  /** A folder has gone, so that its path may lead elsewhere. */
  readonly forget: () => void
}

export function createPathResolver({
  disk,
  pending,
  view
}: {
  readonly disk: Pick<LayerDisk, "readLink">
  readonly pending: PendingChanges
  readonly view: View
}): PathResolver {
  /** Keys that lead through no link. */
  const folders = new Set<string>()

  async function readTarget(key: string, place: Place, operation: string): Promise<string> {
    const target = place.type === "disk" ? await disk.readLink(place.diskKey) : ""
    const path = posix.join(LOCAL_MOUNT_PATH, posix.dirname(key), target)
    if (posix.isAbsolute(target) || !isLocalMountPath(path)) throw symlinkError(operation, key)
    return toFolderPath(path)
  }

  return {
    async resolve(path, operation, { followsLast }) {
      let key = pending.toKey(path, operation)
      let linkCount = 0
      let names = namesIn(key)
      let index = 0
      let folder = "/"
      while (index < names.length) {
        const current = joinKey(folder, names[index] as string)
        const isLast = index === names.length - 1
        index++
        if (folders.has(current) || (isLast && !followsLast)) {
          folder = current
          continue
        }
        const place = await view.locate(current, operation)
        const stat = statOf(place)
        if (stat === null) return isLast ? { key, place } : { key }
        if (!stat.isSymbolicLink) {
          if (stat.isDirectory) folders.add(current)
          else if (!isLast) throw fsError("ENOTDIR", operation, key)
          if (isLast) return { key, place }
          folder = current
          continue
        }
        if (++linkCount > MAX_LINKS) throw fsError("ELOOP", operation, key)
        const target = await readTarget(current, place, operation)
        key = pending.toKey(posix.join(target, ...names.slice(index)), operation)
        names = namesIn(key)
        index = 0
        folder = "/"
      }
      return { key }
    },
    forget: () => folders.clear()
  }
}
