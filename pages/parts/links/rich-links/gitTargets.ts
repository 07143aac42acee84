/** The hosts on which the user is connected with a provider. */
export interface GitProviderHosts {
  readonly github: ReadonlySet<string>
  readonly gitlab: ReadonlySet<string>
}

export type RichLinkTarget =
  | {
      readonly type: "github_pull_request" | "github_issue"
      readonly gitProvider: "github"
      /** Owner and repository, with a slash between them. */
      readonly repoFullName: string
      readonly number: string
    }
  | {
      readonly type: "gitlab_merge_request" | "gitlab_issue"
      readonly gitProvider: "gitlab"
      /** With the groups that the project lies in. */
      readonly repoFullName: string
      readonly number: string
    }
  | { readonly type: "unsupported" }

const unsupported: RichLinkTarget = { type: "unsupported" }
const isNumber = (text: string | undefined): text is string => /^\d+$/.test(text ?? "")

/** A link to a provider that the user is connected with, or null. */
export function parseRichLinkUrl(
  href: string | null | undefined,
  { github, gitlab }: GitProviderHosts
): URL | null {
  const url = URL.parse(href ?? "")
  if (url?.protocol !== "https:" || url.username || url.password) return null
  return github.has(url.host) || gitlab.has(url.host) ? url : null
}

export function matchGithubPullRequest(url: URL) {
  const [owner, repository, kind, number] = segmentsOf(url)
  if (kind !== "pull" || !isNumber(number)) return null
  return { number, repoFullName: `${owner}/${repository}` }
}

export function resolveGithubTarget(url: URL): RichLinkTarget {
  const pullRequest = matchGithubPullRequest(url)
  // A fragment names a comment or a line, of which the number says nothing.
  if (pullRequest && url.hash) return unsupported
  if (pullRequest) return { type: "github_pull_request", gitProvider: "github", ...pullRequest }
  const [owner, repository, kind, number] = segmentsOf(url)
  if (kind !== "issues" || !isNumber(number)) return unsupported
  const repoFullName = `${owner}/${repository}`
  return { type: "github_issue", gitProvider: "github", repoFullName, number }
}

export function matchGitlabMergeRequest(url: URL) {
  const { projectPath, kind, number } = readGitlabPath(url)
  if (!projectPath || kind !== "merge_requests" || !isNumber(number)) return null
  return { number, projectPath }
}

export function resolveGitlabTarget(url: URL): RichLinkTarget {
  const mergeRequest = matchGitlabMergeRequest(url)
  if (mergeRequest) {
    if (url.hash) return unsupported
    const { projectPath: repoFullName, number } = mergeRequest
    return { type: "gitlab_merge_request", gitProvider: "gitlab", repoFullName, number }
  }
  const { projectPath, kind, number } = readGitlabPath(url)
  if (!projectPath || kind !== "issues" || !isNumber(number)) return unsupported
  return { type: "gitlab_issue", gitProvider: "gitlab", repoFullName: projectPath, number }
}

/** Groups can be nested, so only the last "-" tells where the project's path ends. */
function readGitlabPath(url: URL) {
  const segments = segmentsOf(url)
  const separator = segments.lastIndexOf("-")
  const [kind, number] = segments.slice(separator + 1)
  return { projectPath: segments.slice(0, Math.max(separator, 0)).join("/"), kind, number }
}

const segmentsOf = ({ pathname }: URL): readonly string[] => pathname.split("/").filter(Boolean)
