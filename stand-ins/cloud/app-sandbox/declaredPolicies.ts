import { sandboxPolicy } from "./sandboxPolicy.ts"

/** The policies that apps' servers have declared for their pages, by the name of the sandbox's host. */
const declaredPolicies = new Map<string, Set<string>>()

export function declarePolicy(domain: string, csp: object | undefined): void {
  const policies = declaredPolicies.get(domain) ?? new Set()
  declaredPolicies.set(domain, policies.add(sandboxPolicy(JSON.stringify(csp ?? {}))))
}

/** An address says which of the declared policies is meant. Anybody can write one, so it adds none. */
export function findPolicy(domain: string, csp: string | null): string {
  const asked = sandboxPolicy(csp)
  return declaredPolicies.get(domain)?.has(asked) ? asked : sandboxPolicy(null)
}
