/** By name and not by distance: several steps back may still be on their way. */
export function goToHistoryEntry(key: string): void {
  const { committed, finished } = navigation.traverseTo(key)
  for (const end of [committed, finished]) end?.catch(() => {})
}
