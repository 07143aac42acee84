import { existsSync } from "node:fs"
import { delimiter, join } from "node:path"
import { build, readCommand, type Command } from "../../../base/app/index.ts"

/**
 * The program that hears microphone and speakers: ours on Linux, where the sound server's own tools are installed, and
 * otherwise the one that `OSKA_AUDIO_HELPER` names. Null: the recorder window has to listen.
 */
export function findAudioHelper({
  env,
  platform,
  execPath
}: Pick<NodeJS.Process, "env" | "platform" | "execPath"> = process): Command | null {
  if (env["OSKA_AUDIO_HELPER"] !== undefined) return readCommand(env["OSKA_AUDIO_HELPER"])
  const folders = (env["PATH"] ?? "").split(delimiter)
  const hasSoundTools = ["parec", "pactl"].every((name) =>
    folders.some((folder) => existsSync(join(folder, name)))
  )
  return platform === "linux" && hasSoundTools
    ? { program: execPath, args: [join(build.mainFolder, "audio-helper.js")] }
    : null
}
