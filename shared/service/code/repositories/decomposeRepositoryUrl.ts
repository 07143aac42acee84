export type GitProvider = "github" | "gitlab"
export const REPOSITORY_PROVIDERS: readonly GitProvider[] = ["github", "gitlab"]

/** Which hosts count: those that the app knows by itself, or any that the service has recorded for a provider. */
export type ProviderSource = typeof BUILT_IN_HOSTS_ONLY | { readonly gitProvider: GitProvider }
export const BUILT_IN_HOSTS_ONLY = "built-in-hosts-only"

export type RepositoryDecomposition =
  | {
      readonly ok: true
      readonly gitProvider: GitProvider
      /** With its port, when that is not the usual one. */
      readonly host: string
      /** At GitLab a group with all the groups that it stands in. */
      readonly repoOwner: string
      readonly repoName: string
      readonly repoUrl: string
    }
  | {
      readonly ok: false
      readonly reason: "invalid_url" | "unsupported_git_provider" | "invalid_repository_path"
    }

interface RepositoryPath {
  readonly repoOwner: string
  readonly repoName: string
}

const builtInHosts: Readonly<Record<string, GitProvider>> = {
  "github.com": "github",
  "www.github.com": "github",
  "gitlab.com": "gitlab",
  "www.gitlab.com": "gitlab"
}

/** The provider, owner and name of a repository, however much of a page's address stands behind them. */
export function decomposeRepositoryUrl(
  value: string,
  source: ProviderSource
): RepositoryDecomposition {
  const url = parseHttpUrl(value)
  if (!url) return { ok: false, reason: "invalid_url" }
  const gitProvider = getRepositoryGitProvider(url.hostname, source)
  if (!gitProvider) return { ok: false, reason: "unsupported_git_provider" }
  const parts = url.pathname.split("/")
  const segments = parts.slice(parts.findIndex(Boolean), parts.findLastIndex(Boolean) + 1)
  const repository = segments.includes("")
    ? undefined
    : decomposeRepositoryPath(gitProvider, segments)
  if (!repository) return { ok: false, reason: "invalid_repository_path" }
  const { repoOwner, repoName } = repository
  const repoUrl = `${url.protocol}//${url.host}/${repoOwner}/${repoName}`
  return { ok: true, gitProvider, host: url.host, repoOwner, repoName, repoUrl }
}

/** Without a scheme it is read as HTTPS. An address that carries a login is none. */
export function parseHttpUrl(value: string): URL | undefined {
  const text = value.trim()
  if (text === "") return undefined
  const address = /^[a-z][a-z0-9+.-]*:/i.test(text) ? text : `https://${text}`
  const url = URL.parse(address)
  const isWeb = url?.protocol === "http:" || url?.protocol === "https:"
  return url && isWeb && url.username === "" && url.password === "" ? url : undefined
}

/** A host that is known by itself belongs to its provider, whatever the service says. */
export function getRepositoryGitProvider(
  hostname: string,
  source: ProviderSource
): GitProvider | undefined {
  const host = hostname.toLowerCase()
  const known = Object.hasOwn(builtInHosts, host) ? builtInHosts[host] : undefined
  return known ?? (source === BUILT_IN_HOSTS_ONLY ? undefined : source.gitProvider)
}

export const decomposeRepositoryPath = (
  gitProvider: GitProvider,
  segments: readonly string[]
): RepositoryPath | undefined =>
  gitProvider === "github"
    ? decomposeGitHubRepositoryPath(segments)
    : decomposeGitLabRepositoryPath(segments)

/** What follows owner and name is a page of the repository. */
export const decomposeGitHubRepositoryPath = ([owner, name]: readonly string[]):
  | RepositoryPath
  | undefined => repositoryPath(owner, name)

/** Groups can stand in groups. A segment "-" begins the pages of the repository. */
export function decomposeGitLabRepositoryPath(
  segments: readonly string[]
): RepositoryPath | undefined {
  const separator = segments.indexOf("-")
  const path = separator === -1 ? segments : segments.slice(0, separator)
  return repositoryPath(path.slice(0, -1).join("/"), path.at(-1))
}

function repositoryPath(
  repoOwner: string | undefined,
  lastSegment: string | undefined
): RepositoryPath | undefined {
  const repoName = stripGitSuffix(lastSegment ?? "")
  return repoOwner && repoName ? { repoOwner, repoName } : undefined
}

export const stripGitSuffix = (segment: string): string => segment.replace(/\.git$/i, "")
