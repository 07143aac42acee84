// @ts-check
import { readFileSync, readdirSync, statSync, writeFileSync } from "node:fs"

const builtFrom = [
  "bridge",
  "desktop-shell",
  "engines",
  "main",
  "pages",
  "shared",
  "workers",
  "scripts",
  "package-lock.json",
  "tsconfig.base.json",
  "vite.config.ts"
]

/** Tests, what they read, and the caches that tools keep in node_modules. */
const notBuilt = /^(?:node_modules|fixtures)$|\.(?:test|bench)\.tsx?$|\.md$/

/** Tells whether anything that the build reads has changed, without reading file contents. */
export function sourcesStamp() {
  /** @type {string[]} */
  const lines = []
  for (const path of builtFrom) {
    if (statSync(path, { throwIfNoEntry: false })?.isDirectory()) visit(path, lines)
    else note(path, lines)
  }
  return lines.toSorted().join("\n")
}

/**
 * Folders name what they hold with its kind: each start looks at thousands of files, and at no folder.
 *
 * @param {string} folder @param {string[]} lines
 */
function visit(folder, lines) {
  for (const entry of readdirSync(folder, { withFileTypes: true })) {
    if (notBuilt.test(entry.name)) continue
    const path = `${folder}/${entry.name}`
    if (entry.isDirectory()) visit(path, lines)
    else note(path, lines)
  }
}

/** @param {string} path @param {string[]} lines */
function note(path, lines) {
  // Editors leave links that lead nowhere.
  const stats = statSync(path, { throwIfNoEntry: false })
  if (stats) lines.push(`${path} ${stats.size} ${stats.mtimeMs}`)
}

const stampFile = "dist/sources-stamp"

/** @param {string} stamp */
export function isBuiltFrom(stamp) {
  try {
    return readFileSync(stampFile, "utf8") === stamp
  } catch {
    return false
  }
}

/** @param {string} stamp taken before the build began, so that an edit made meanwhile builds again */
export function rememberBuild(stamp) {
  writeFileSync(stampFile, stamp)
}
