import { FILES_LAYER_TOOL_NAMES } from "#shared/desktop/files-layer/fileTools.ts"
import type { TaskPlace, ToolAnswer, WantedCall } from "./FolderTask.ts"

interface Command extends Pick<WantedCall, "say" | "working" | "done"> {
  readonly command: string
}

/** A command line in the task's folder. */
export const runIn = ({ folder }: TaskPlace, { command, ...told }: Command): WantedCall => ({
  ...told,
  tool: FILES_LAYER_TOOL_NAMES.bash,
  arguments: { command: `cd ${quote(folder)} && ${command}`, description: told.done }
})

/** One word of a command line, whatever is in it. */
export const quote = (text: string): string => `'${text.replaceAll("'", `'\\''`)}'`

export function readLines({ record: { stdout } }: ToolAnswer): readonly string[] {
  return typeof stdout === "string" ? stdout.split("\n").filter(Boolean) : []
}
