import { lstatSync } from "node:fs"
import { type NameFolding, NO_FOLDING } from "#shared/desktop/files-layer/MountedRoot.ts"
import { rulesOf } from "./diskPaths.ts"
import { probeNameFolding } from "./probeNameFolding.ts"

export interface SessionVolumes {
  /** A name for the volume that holds a path, which need not exist yet. Null when none does. */
  readonly volumeHolding: (diskPath: string) => string | null
  /** Undefined while no name on the volume has told. */
  readonly probeFoldingIn: (diskFolder: string) => NameFolding | undefined
}

/** Keeps what was found out about volumes, for as long as a session of the files layer lasts. */
export function createSessionVolumes(): SessionVolumes {
  const known = new Map<string, Partial<NameFolding>>()
  const probed = new Set<string>()

  return {
    volumeHolding,
    probeFoldingIn(diskFolder) {
      const volume = volumeHolding(diskFolder)
      if (volume === null) return undefined
      let folding = known.get(volume) ?? {}
      // A folder whose names tell nothing would be read again for each path in it.
      if (!isWhole(folding) && !probed.has(diskFolder)) {
        probed.add(diskFolder)
        folding = { ...probeNameFolding({ folderPath: diskFolder }), ...folding }
        known.set(volume, folding)
      }
      return Object.keys(folding).length === 0 ? undefined : { ...NO_FOLDING, ...folding }
    }
  }
}

function volumeHolding(diskPath: string): string | null {
  const volume = volumeOf(diskPath)
  if (volume !== null) return volume
  // Below what is missing nothing stands, so a few looks find the last folder that does, however deep.
  const { root } = rulesOf(diskPath).parse(diskPath)
  let [standing, missing] = [root, diskPath]
  for (;;) {
    const between = folderBetween(standing, missing)
    if (between === null) return volumeOf(standing)
    if (volumeOf(between) === null) missing = between
    else standing = between
  }
}

/** Halfway from a folder to a path in it. Null when that lies directly in the folder. */
function folderBetween(folder: string, path: string): string | null {
  const { sep } = rulesOf(path)
  const names = path.slice(folder.length).split(sep)
  const isSeparated = names[0] === ""
  const count = Math.floor((names.length - Number(isSeparated)) / 2)
  return count === 0 ? null : folder + names.slice(0, count + Number(isSeparated)).join(sep)
}

function volumeOf(path: string): string | null {
  try {
    return String(lstatSync(path, { bigint: true }).dev)
  } catch {
    return null
  }
}

function isWhole(folding: Partial<NameFolding>): folding is NameFolding {
  return folding.isCaseFolded !== undefined && folding.isNormalizationFolded !== undefined
}
