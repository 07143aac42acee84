/*
 * Lists the build folders, then deletes them with one command. When a refusal names folders to be
 * left alone, the command is made again without them.
 */
import type { FolderTask } from "./FolderTask.ts"
import { findSpared, tellOfTrouble } from "./refusals.ts"
import { quote, readLines, runIn } from "./shell.ts"

/** What can be built again. The command looks for it anew, and may find more than it did before. */
export const removeBuildFolders: FolderTask = {
  asksFor: /\b(delete|remove)\b.*\bbuild folders?\b/i,
  title: "Build folders",
  *work(place) {
    const search = "find . -type d -name build -prune"
    const found = yield runIn(place, {
      say: `I look for build folders in ${place.folderName}.`,
      working: "Looking for build folders",
      done: "Looked for build folders",
      command: `${search} -printf '%P\\n'`
    })
    if (found.isError) return tellOfTrouble(found)
    const folders = readLines(found)
    const spared: string[] = []
    for (;;) {
      // This also ends the task when nothing was found, as both lengths are 0.
      if (folders.length === spared.length) return "There is none that I could delete."
      // The list holds "site/build", but `find` compares whole paths, hence the "./" in front. As
      // `-prune` comes earlier, nothing inside a spared folder is visited either.
      const others = spared.map((folder) => ` ! -path ${quote(`./${folder}`)}`).join("")
      const removed = yield runIn(place, {
        working: "Deleting the build folders",
        done: "Deleted the build folders",
        command: `${search}${others} -exec rm -r {} +`
      })
      if (!removed.isError) return "The build folders are gone. The next build makes them again."
      const more = findSpared(removed, folders).filter((folder) => !spared.includes(folder))
      // Without a new name, the same command would be repeated. Each further round spares at least
      // one more folder, so the loop ends.
      if (more.length === 0) return tellOfTrouble(removed)
      spared.push(...more)
    }
  }
}
