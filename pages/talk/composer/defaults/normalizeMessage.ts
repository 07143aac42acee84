import type { EditorContent, EditorRun } from "../content/EditorContent.ts"
import { getFileId, type ChatInputFile } from "../input-data/ChatInputFile.ts"

/** Whether the user sees anything of it. */
export const isVisibleMessageChunk = (run: EditorRun): boolean =>
  run.type === "text"
    ? run.content !== ""
    : run.content.selectedLabel !== "" || run.content.selectedValue !== ""

/** A file's chip is worth keeping only with its file. */
export const shouldPersistMessageChunk = (
  inlineFileIds: ReadonlySet<string>,
  run: EditorRun
): boolean =>
  isVisibleMessageChunk(run) &&
  (run.type === "text" ||
    run.content.slashType !== "inline-file" ||
    inlineFileIds.has(run.content.selectedValue))

/** What of a message can be brought back later. Undefined when nothing is left. */
export function normalizeMessage(
  message: EditorContent | undefined,
  files: readonly ChatInputFile[] | undefined
): EditorContent | undefined {
  const fileIds = new Set(files?.map(getFileId))
  const kept = message?.filter((run) => shouldPersistMessageChunk(fileIds, run))
  return kept?.length ? kept : undefined
}
