import { type BigIntStats, type Dir, lstatSync, opendirSync, readdirSync } from "node:fs"
import type { NameFolding } from "#shared/desktop/files-layer/MountedRoot.ts"
import { isWindowsDiskPath, rulesOf } from "./diskPaths.ts"
import { respell } from "./nameFolding.ts"

/** A volume nearly always tells by its first name with a letter. */
const MAX_PROBED_CHILDREN = 64

const RULES = ["isCaseFolded", "isNormalizationFolded"] as const

/**
 * Asks the disk whether two spellings name one entry: it looks an entry up by another one. What no name
 * could tell is left out.
 */
export function probeNameFolding({
  folderPath,
  name
}: {
  readonly folderPath: string
  readonly name?: string
}): Partial<NameFolding> {
  if (name !== undefined) return probeEntry({ folderPath, name, settled: {} })
  const told = probeChildren(folderPath)
  if (isWindowsDiskPath(folderPath) || isMountPoint(folderPath)) return told
  const { dir, base } = rulesOf(folderPath).parse(folderPath)
  return { ...probeEntry({ folderPath: dir, name: base, settled: told }), ...told }
}

export function hasSameIdentity(left: BigIntStats, right: BigIntStats): boolean {
  return left.dev === right.dev && left.ino === right.ino
}

function probeChildren(folderPath: string): Partial<NameFolding> {
  let folder: Dir
  try {
    folder = opendirSync(folderPath)
  } catch {
    return {}
  }
  const told: Partial<NameFolding> = {}
  try {
    for (let count = 0; count < MAX_PROBED_CHILDREN; count++) {
      if (RULES.every((rule) => told[rule] !== undefined)) break
      const child = folder.readSync()
      if (child === null) break
      Object.assign(told, probeEntry({ folderPath, name: child.name, settled: told }))
    }
  } catch {
    // What is known so far is true all the same.
  } finally {
    folder.closeSync()
  }
  return told
}

function probeEntry({
  folderPath,
  name,
  settled
}: {
  readonly folderPath: string
  readonly name: string
  readonly settled: Partial<NameFolding>
}): Partial<NameFolding> {
  const respelled = RULES.flatMap((rule) => {
    const other = settled[rule] === undefined ? respell(name, rule) : null
    return other === null ? [] : [{ rule, other }]
  })
  if (respelled.length === 0) return {}
  const rules = rulesOf(folderPath)
  const entry = lookUp(rules.join(folderPath, name))
  if (entry === null) return {}
  const told: { -readonly [Rule in keyof NameFolding]?: boolean } = {}
  for (const { rule, other } of respelled) {
    const found = lookUp(rules.join(folderPath, other))
    told[rule] = found !== null && (hasSameIdentity(found, entry) || !isListed(folderPath, other))
  }
  return told
}

/** Some drivers number entries by the spelling that was asked for. What no listing has is no second entry. */
function isListed(folderPath: string, name: string): boolean {
  try {
    return readdirSync(folderPath).includes(name)
  } catch {
    return true
  }
}

function isMountPoint(folderPath: string): boolean {
  const parent = rulesOf(folderPath).dirname(folderPath)
  if (parent === folderPath) return true
  return lookUp(folderPath)?.dev !== lookUp(parent)?.dev
}

function lookUp(path: string): BigIntStats | null {
  try {
    return lstatSync(path, { bigint: true, throwIfNoEntry: false }) ?? null
  } catch {
    return null
  }
}
