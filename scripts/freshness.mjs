// @ts-check
import { readFileSync, readdirSync, statSync, writeFileSync } from "node:fs"
import { join } from "node:path"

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
  for (const path of builtFrom) visit(path, lines)
  return lines.join("\n")
}

/** @param {string} path @param {string[]} lines */
function visit(path, lines) {
  const stats = statSync(path, { throwIfNoEntry: false })
  if (!stats) return
  if (!stats.isDirectory()) lines.push(`${path} ${stats.size} ${stats.mtimeMs}`)
  else {
    for (const name of readdirSync(path).toSorted()) {
      if (!notBuilt.test(name)) visit(join(path, name), lines)
    }
  }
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
