/*
 * Writes a whole file, new or old. An old one must have been read and be unchanged since, which
 * `SeenFiles` checks when the write is carried out.
 */
import { stat } from "node:fs/promises"
import type { Tool } from "../Tool.ts"
import { nameFile } from "./nameFile.ts"
import { replaceFile } from "./replaceFile.ts"
import { resolvePath } from "./resolvePath.ts"

export interface WriteInput {
  readonly filePath: string
  readonly content: string
}

export const writeFile: Tool<WriteInput, void> = {
  name: "write_file",
  kind: "file_write",
  async prepare({ filePath, content }, { turn, seenFiles }) {
    const path = await resolvePath(turn.cwd, filePath)
    return {
      access: { kind: "write", path },
      display: { summary: `Write ${nameFile(turn.cwd, filePath)}`, content },
      async run() {
        // Looked up here and not in `prepare`, as the file may appear or vanish while a question
        // is open.
        const fileExisted = await exists(path)
        const previousContent = fileExisted ? await seenFiles.readAgain(path) : null
        await replaceFile(path, content)
        // The next change then needs no new read.
        seenFiles.remember(path, content)
        return { value: undefined, output: { fileExisted, previousContent } }
      }
    }
  }
}

async function exists(path: string): Promise<boolean> {
  try {
    await stat(path)
    return true
  } catch (error) {
    // Other errors say nothing about whether the file is there, so they go on up and nothing is
    // written.
    if ((error as NodeJS.ErrnoException).code === "ENOENT") return false
    throw error
  }
}
