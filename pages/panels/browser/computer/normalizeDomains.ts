type DomainsProblem =
  | { readonly kind: "not_a_domain"; readonly name: string }
  | { readonly kind: "too_many"; readonly limit: number }

/** The domains cannot be used as they are. */
export class InvalidNetworkPolicy extends Error {
  readonly problem: DomainsProblem

  constructor(message: string, problem: DomainsProblem) {
    super(message)
    this.problem = problem
  }
}

export const NETWORK_MAX_DOMAINS = 100
const MAX_DOMAIN_CHARS = 253
const DOMAIN = /^(?:[a-z\d](?:[a-z\d-]{0,61}[a-z\d])?\.)+[a-z\d](?:[a-z\d-]{0,61}[a-z\d])?$/

/** The websites that a bot's computer may reach, each once. One stands for all that is below it. */
export function normalizeDomains(input: readonly string[]): readonly string[] {
  const domains = new Set(input.map(normalizeDomain))
  if (domains.size > NETWORK_MAX_DOMAINS) {
    const message = `${domains.size} domains, more than ${NETWORK_MAX_DOMAINS}`
    throw new InvalidNetworkPolicy(message, { kind: "too_many", limit: NETWORK_MAX_DOMAINS })
  }
  return [...domains]
}

function normalizeDomain(raw: string): string {
  const domain = raw.trim().toLowerCase().replace(/^\*\./, "").replace(/\.$/, "")
  if (domain.length > MAX_DOMAIN_CHARS || !DOMAIN.test(domain)) {
    const name = raw.slice(0, 100)
    const message = `not a domain name: ${JSON.stringify(name)}`
    throw new InvalidNetworkPolicy(message, { kind: "not_a_domain", name })
  }
  return domain
}
