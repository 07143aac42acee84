/*
 * Finds, reads, takes out and joins the search path of environments, whose name counts in whatever
 * case on Windows and exactly as `PATH` elsewhere.
 */
import type { Environment } from "./mergeProcessEnv.ts"

const separators = { win32: ";", posix: ":" }

/** How these environments spell the search path: on Windows often "Path". */
export function getProcessEnvPathKey(
  environments: readonly Environment[],
  platform: NodeJS.Platform = process.platform
): string {
  if (platform !== "win32") return "PATH"
  const names = environments.flatMap((environment) => Object.keys(environment))
  // The first match wins, so the order of the environments decides the spelling of a merged one.
  return names.find(isPathName) ?? "PATH"
}

export function readSearchPath(
  environment: Environment,
  platform: NodeJS.Platform = process.platform
): string | undefined {
  return environment[getProcessEnvPathKey([environment], platform)]
}

export function withoutSearchPath(
  environment: Environment,
  platform: NodeJS.Platform = process.platform
): Environment {
  const isOther = (name: string) => (platform === "win32" ? !isPathName(name) : name !== "PATH")
  return Object.fromEntries(Object.entries(environment).filter(([name]) => isOther(name)))
}

/** The folders of all, each once, where it stood first. */
export const mergePathValues = (...values: readonly (string | undefined)[]): string =>
  mergePathsOf(process.platform, values)

/**
 * Earlier values go first: `/a:/b` and `/b::/c` give `/a:/b:/c`. An undefined value adds nothing.
 * Empty entries are dropped, which a POSIX shell would take for the current folder.
 */
export function mergePathsOf(
  platform: NodeJS.Platform,
  values: readonly (string | undefined)[]
): string {
  const isWindows = platform === "win32"
  const separator = isWindows ? separators.win32 : separators.posix
  const folders = new Map<string, string>()
  for (const folder of values.flatMap((value) => value?.split(separator) ?? [])) {
    // On Windows `C:\Tools` and `c:\tools` are one folder, and the spelling met first is given
    // back.
    const key = isWindows ? folder.toLowerCase() : folder
    if (folder !== "" && !folders.has(key)) folders.set(key, folder)
  }
  return [...folders.values()].join(separator)
}

const isPathName = (name: string): boolean => name.toLowerCase() === "path"
