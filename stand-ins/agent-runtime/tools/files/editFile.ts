import { ToolFailed, type Tool } from "../Tool.ts"
import { nameFile } from "./nameFile.ts"
import { replaceFile } from "./replaceFile.ts"
import { resolvePath } from "./resolvePath.ts"

export interface EditInput {
  readonly filePath: string
  readonly changes: readonly Change[]
}

/** `oldString` must stand in the file exactly once when its turn comes: a guess could hit another place. */
export interface Change {
  readonly oldString: string
  readonly newString: string
}

/** Gives the new text. */
export const editFile: Tool<EditInput, string> = {
  name: "edit_file",
  kind: "file_edit",
  async prepare({ filePath, changes }, { turn, seenFiles }) {
    const path = await resolvePath(turn.cwd, filePath)
    // Nobody should be asked to allow what can't be done.
    applyChanges(await seenFiles.readAgain(path), changes)
    return {
      access: { kind: "write", path },
      display: {
        summary: `Change ${nameFile(turn.cwd, filePath)}`,
        content: changes.map(describeChange).join("\n")
      },
      async run() {
        // The question may have stood there for hours.
        const { text, occurrences } = applyChanges(await seenFiles.readAgain(path), changes)
        await replaceFile(path, text)
        seenFiles.remember(path, text)
        return { value: text, output: { occurrences } }
      }
    }
  }
}

export interface EditedText {
  readonly text: string
  readonly occurrences: readonly {
    /** From 1, in the new text. */
    readonly startLine: number
    readonly oldText: string
    readonly newText: string
  }[]
}

export function applyChanges(text: string, changes: readonly Change[]): EditedText {
  const occurrences = changes.map(({ oldString, newString }) => {
    const at = text.indexOf(oldString)
    if (!oldString || at === -1) throw new ToolFailed("The text to replace is not in the file.")
    if (text.includes(oldString, at + 1)) {
      throw new ToolFailed("The text to replace is in the file more than once.")
    }
    text = text.slice(0, at) + newString + text.slice(at + oldString.length)
    const startLine = text.slice(0, at).split("\n").length
    return { startLine, oldText: oldString, newText: newString }
  })
  return { text, occurrences }
}

const describeChange = ({ oldString, newString }: Change): string =>
  [
    ...oldString.split("\n").map((line) => `- ${line}`),
    ...newString.split("\n").map((line) => `+ ${line}`)
  ].join("\n")
