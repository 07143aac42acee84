/** The role begins the line and a name is in quotes, so nothing that a page writes can pass for a reference. */
const REF_LINE_PATTERN = /^ *- ([a-z]+(?: "(?:[^"\\]|\\.)*")?) \[ref=(e\d+)\]/

/** What a snapshot says of each element that it gives a reference. */
export function extractSnapshotRefDescriptions(tree: string): ReadonlyMap<string, string> {
  const descriptions = new Map<string, string>()
  for (const line of tree.split("\n")) {
    const [, description, reference] = REF_LINE_PATTERN.exec(line) ?? []
    if (description && reference) descriptions.set(reference, description)
  }
  return descriptions
}
