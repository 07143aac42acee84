const holders = new Map<string, number>()

/** While an apply is under way its records are nobody else's. Gives the way to let go, once. */
export function holdRecords(recordsFolder: string): () => void {
  holders.set(recordsFolder, (holders.get(recordsFolder) ?? 0) + 1)
  let isHeld = true
  return () => {
    if (!isHeld) return
    isHeld = false
    const others = (holders.get(recordsFolder) ?? 1) - 1
    if (others > 0) holders.set(recordsFolder, others)
    else holders.delete(recordsFolder)
  }
}

export function areRecordsHeld(recordsFolder: string): boolean {
  return holders.has(recordsFolder)
}
