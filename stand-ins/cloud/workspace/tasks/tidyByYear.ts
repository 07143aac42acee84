/*
 * Sorts the files directly in the task's folder into folders named after the year of their last
 * change, by two shell commands that the generator yields. The first only lists the files, the
 * second makes the folders and moves what it finds. When moving fails, the names that findSpared
 * picks out are left out of the next attempt.
 */
import type { FolderTask } from "./FolderTask.ts"
import { findSpared, tellOfTrouble } from "./refusals.ts"
import { quote, readLines, runIn } from "./shell.ts"

/** A folder for each year, with the files that were changed last in it. */
export const tidyByYear: FolderTask = {
  asksFor: /\b(sort|tidy)\b.*\byears?\b/i,
  title: "Files by year",
  *work(place) {
    const found = yield runIn(place, {
      say: `I look at what is in ${place.folderName}.`,
      working: "Looking at the files",
      done: "Looked at the files",
      command: `find . -maxdepth 1 -type f ! -name '.*' -printf '%TY/%f\\n'`
    })
    if (found.isError) return tellOfTrouble(found)
    // The line "2023/notes.txt" becomes "notes.txt". The year can go, since the moving command
    // asks find for it again.
    const files = readLines(found).map((line) => line.slice(line.indexOf("/") + 1))
    const spared: string[] = []
    for (;;) {
      if (files.length === spared.length) return "There is nothing that I could sort."
      const moved = yield runIn(place, {
        working: "Sorting the files by year",
        done: "Sorted the files by year",
        command: `find . -maxdepth 1 -type f ! -name '.*'${spared.map((name) => ` ! -name ${quote(name)}`).join("")} -printf '%TY/%f\\n' | while IFS=/ read -r year name; do mkdir -p "$year" && mv -n "$name" "$year/"; done`
      })
      if (!moved.isError) {
        const left = spared.length > 0 ? ` I have left ${spared.join(" and ")} where it was.` : ""
        return `Done: each file is in the folder of its year.${left}`
      }
      // Each further round needs a new name to spare: without one, the same command would run and
      // fail again without end.
      const more = findSpared(moved, files).filter((name) => !spared.includes(name))
      if (more.length === 0) return tellOfTrouble(moved)
      spared.push(...more)
    }
  }
}
