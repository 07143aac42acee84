/*
 * Chooses the task for a question by trying the patterns in the order of the list, so an earlier
 * task wins when two fit.
 */
import { addToList } from "./addToList.ts"
import { correctWord } from "./correctWord.ts"
import type { FolderTask } from "./FolderTask.ts"
import { readEnvironment } from "./readEnvironment.ts"
import { removeBuildFolders } from "./removeBuildFolders.ts"
import { reportOnWorkbook } from "./reportOnWorkbook.ts"
import { tidyByYear } from "./tidyByYear.ts"

/** The first whose words are in the question does the work. */
export const folderTasks: readonly FolderTask[] = [
  tidyByYear,
  correctWord,
  removeBuildFolders,
  readEnvironment,
  reportOnWorkbook,
  addToList
]

/**
 * No pattern may have the `g` flag, or `test` would start from where its last match ended.
 */
export const findFolderTask = (question: string): FolderTask | undefined =>
  folderTasks.find(({ asksFor }) => asksFor.test(question))
