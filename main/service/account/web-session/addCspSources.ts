/** By directive in lower case, sources that a page may use. */
export type CspSources = Readonly<Record<string, readonly string[]>>

/**
 * Lets a policy allow more. A directive that it lacks begins with what it allows by default, or the page
 * would lose that; without a default everything is allowed already.
 */
export function addCspSources(header: string, addedSources: CspSources): string {
  const directives = header
    .split(";")
    .map((directive) => directive.trim())
    .filter(Boolean)
    .map((directive) => directive.split(/\s+/))
  const find = (name: string) => directives.find(([first]) => first!.toLowerCase() === name)

  for (const [name, added] of Object.entries(addedSources)) {
    const known = find(name)
    const allowed = known ?? find("default-src")
    if (!allowed) continue
    const missing = added.filter((source) => !allowed.includes(source))
    if (missing.length === 0) continue
    // 'none' counts only when it stands alone.
    const sources = [...allowed.slice(1).filter((source) => source !== "'none'"), ...missing]
    if (known) known.splice(1, Infinity, ...sources)
    else directives.push([name, ...sources])
  }
  return directives.map((words) => words.join(" ")).join("; ")
}
