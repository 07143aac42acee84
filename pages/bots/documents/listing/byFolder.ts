import { parentOf } from "../drops/names.ts"

/** What the folder of a document decides. Each folder is asked once, however many documents lie in it. */
export function byFolder<Value>(decide: (folder: string) => Value): (path: string) => Value {
  const decided = new Map<string, Value>()
  return (path) => {
    const folder = parentOf(path)
    if (!decided.has(folder)) decided.set(folder, decide(folder))
    return decided.get(folder)!
  }
}
