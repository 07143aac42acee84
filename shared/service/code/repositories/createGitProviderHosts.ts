import { parseHttpUrl, REPOSITORY_PROVIDERS, type GitProvider } from "./decomposeRepositoryUrl.ts"

/** Which provider a host belongs to. One that both have named belongs to none. */
export function createGitProviderHosts(
  hosts: Readonly<Partial<Record<GitProvider, readonly string[] | undefined>>>
): ReadonlyMap<string, GitProvider> {
  const claims = REPOSITORY_PROVIDERS.flatMap((provider) =>
    [...new Set((hosts[provider] ?? []).map(parseHostname))].map((host) => ({ host, provider }))
  )
  return new Map(
    claims
      .filter(({ host }) => claims.filter((claim) => claim.host === host).length === 1)
      .flatMap(({ host, provider }) => (host ? [[host, provider] as const] : []))
  )
}

/** Also of an address, and without its port. */
const parseHostname = (host: string): string | undefined =>
  parseHttpUrl(/^[^/:]+:\d+$/.test(host.trim()) ? `https://${host.trim()}` : host)?.hostname
