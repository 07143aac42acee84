/** What the folder of a document decides. Each folder is asked once, however many documents lie in it. */
export function byFolder<Value>(decide: (folder: string) => Value): (path: string) => Value {
  const decided = new Map<string, Value>()
  return (path) => {
    const folder = path.slice(0, Math.max(0, path.lastIndexOf("/")))
    if (!decided.has(folder)) decided.set(folder, decide(folder))
    return decided.get(folder)!
  }
}
