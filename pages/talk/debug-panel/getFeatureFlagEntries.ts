/** Flags, or settings, whose names hold the query, by their names. */
export function getFeatureFlagEntries(
  featureFlags: Readonly<Record<string, unknown>>,
  query: string
): readonly (readonly [name: string, value: unknown])[] {
  const wanted = query.trim().toLowerCase()
  return Object.entries(featureFlags)
    .filter(([name]) => name.toLowerCase().includes(wanted))
    .toSorted(([one], [other]) => one.localeCompare(other))
}
