import type { FolderTask } from "./FolderTask.ts"
import { tellOfTrouble } from "./refusals.ts"
import { quote, runIn } from "./shell.ts"

const wanted = /\badd\s+["“](?<line>[^"”]+)["”]\s+to\s+(?:\S*\/)?(?<file>[\w-]+\.\w+)/i

/** A line more in a file, which may lie in a folder that nobody has shared. */
export const addToList: FolderTask = {
  asksFor: wanted,
  title: "One more on the list",
  *work(place) {
    const { line = "", file = "" } = wanted.exec(place.question)?.groups ?? {}
    const added = yield runIn(place, {
      working: `Adding to ${file}`,
      done: `Added to ${file}`,
      command: `printf '%s\\n' ${quote(line)} >> ${quote(file)}`
    })
    return added.isError ? tellOfTrouble(added) : `“${line}” is on the list.`
  }
}
