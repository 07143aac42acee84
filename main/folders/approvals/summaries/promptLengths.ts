import {
  type FolderLine,
  MAX_ALLOW_FOR_CHAT_LABEL_FOLDERS
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { Title } from "./toTitle.ts"

/**
 * All lengths count characters as a prompt shows them, with an allowance for the words around names. A prompt
 * is read before it is answered only while it is short.
 */
const MAX_PROMPT_LENGTH = 900
/** Some folders are named, however long the rest is. */
const MIN_FOLDERS_LENGTH = 240
/** The buttons. */
const OPTIONS_LENGTH = 60
const TITLE_LINE_WORDS_LENGTH = 24
const OUTSIDE_LINE_LENGTH = 60
const CHAT_FOLDERS_WORDS_LENGTH = 60
const NAME_SEPARATOR_LENGTH = 2

export const FOLDER_LINE_LENGTHS = {
  nameSeparator: NAME_SEPARATOR_LENGTH,
  words: 4,
  /** "and 12 more" */
  others: 14,
  /** The line that counts the folders without one. */
  otherFolders: 30
} as const

/** What is left for the folders' lines. */
export function foldersRoom(title: Title, chatFolders: readonly string[]): number {
  const taken = OPTIONS_LENGTH + chatFoldersLength(chatFolders) + titleLength(title)
  return Math.max(MIN_FOLDERS_LENGTH, MAX_PROMPT_LENGTH - taken)
}

function titleLength({ changes, otherChanges, outsideFolderCount }: Title): number {
  const lines = changes.map(
    ({ name, newName, place, from }) =>
      TITLE_LINE_WORDS_LENGTH +
      (name?.length ?? 0) +
      (newName?.length ?? 0) +
      place.displayPath.length +
      (from?.displayPath.length ?? 0)
  )
  return (
    sum(lines) +
    (otherChanges === null ? 0 : TITLE_LINE_WORDS_LENGTH) +
    (outsideFolderCount === 0 ? 0 : OUTSIDE_LINE_LENGTH)
  )
}

/** Two buttons may name them. */
function chatFoldersLength(chatFolders: readonly string[]): number {
  if (chatFolders.length === 0) return 0
  const named = chatFolders.slice(0, MAX_ALLOW_FOR_CHAT_LABEL_FOLDERS)
  return CHAT_FOLDERS_WORDS_LENGTH + namesLength(named) + namesLength(chatFolders)
}

export function folderLineLength({
  displayPath,
  names,
  otherCount
}: Pick<FolderLine, "displayPath" | "names" | "otherCount">): number {
  return (
    FOLDER_LINE_LENGTHS.words +
    displayPath.length +
    namesLength(names) +
    (otherCount === 0 ? 0 : FOLDER_LINE_LENGTHS.others)
  )
}

function namesLength(names: readonly string[]): number {
  return sum(names.map((name) => name.length + NAME_SEPARATOR_LENGTH))
}

function sum(lengths: readonly number[]): number {
  return lengths.reduce((total, length) => total + length, 0)
}
