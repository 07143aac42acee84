/** How much agents may do without asking: the strictest first. */
const knownPolicies = ["ask", "auto", "full"]

/** The asked one where it lets an agent do less. Where nobody can tell, what holds anyway stays. */
export function chooseStricterPolicy(current: string, asked: string | null | undefined): string {
  const strictness = knownPolicies.indexOf(asked ?? "")
  return strictness >= 0 && strictness < knownPolicies.indexOf(current) ? asked! : current
}
