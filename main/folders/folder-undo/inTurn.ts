let last: Promise<unknown> = Promise.resolve()

/** One undo or roll back at a time: each looks at the disk before it changes it. */
export function inTurn<Value>(work: () => Promise<Value>): Promise<Value> {
  const result = last.then(work)
  last = result.catch(() => {})
  return result
}
