/*
 * Reads the `.env` of a folder and answers with the names that it sets, without their values.
 */
import { FILES_LAYER_TOOL_NAMES } from "#shared/desktop/files-layer/fileTools.ts"
import type { FolderTask } from "./FolderTask.ts"

/** A file that may hold passwords: the person is asked before it is read. */
export const readEnvironment: FolderTask = {
  asksFor: /(^|\s)\.env\b/i,
  title: "Settings of the project",
  *work({ folder, folderName }) {
    const read = yield {
      say: `The settings are in the \`.env\` of ${folderName}.`,
      working: "Reading .env",
      done: "Read .env",
      tool: FILES_LAYER_TOOL_NAMES.readFile,
      arguments: { file_path: `${folder}/.env` }
    }
    // A no is known only by words in the failure's text; other failures are passed on with that
    // text.
    if (read.isError) {
      return /declined|user/i.test(read.text)
        ? "Then I do without the settings."
        : `I couldn't read it: ${read.text}`
    }
    // A line `PORT=80` gives `PORT`. Lines that begin with `#` or `export` give nothing.
    const names = [...String(read.record["content"]).matchAll(/^(\w+)=/gm)].map(([, name]) => name)
    return `It sets ${names.map((name) => `\`${name}\``).join(", ")}. I don't repeat the values, since some of them are secret.`
  }
}
