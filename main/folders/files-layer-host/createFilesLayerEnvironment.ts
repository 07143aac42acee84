import { win32 } from "node:path"

/** All variables that the process gets: nothing of the user's environment reaches the assistant. */
export function createFilesLayerEnvironment({
  platform,
  temporaryDirectory,
  windowsDirectory
}: {
  readonly platform: NodeJS.Platform
  readonly temporaryDirectory: string
  readonly windowsDirectory?: string | undefined
}): Readonly<Record<string, string>> {
  if (platform !== "win32") return { TMPDIR: temporaryDirectory }
  if (!windowsDirectory) throw new Error("Windows SystemRoot is unavailable")
  return {
    TMPDIR: temporaryDirectory,
    TEMP: temporaryDirectory,
    TMP: temporaryDirectory,
    SystemRoot: windowsDirectory,
    WINDIR: windowsDirectory,
    PATH: `${windowsDirectory}${win32.sep}System32`
  }
}
