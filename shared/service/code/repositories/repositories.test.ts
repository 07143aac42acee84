/*
 * Checks how addresses of repositories are split, compared and matched to providers. The first
 * table runs decomposeRepositoryUrl directly, the second goes through normalizeRepoUrl, which
 * turns SSH forms into web addresses first and lowers the case afterwards. The last two tests
 * build on the same parsing to look up a repository in a project and to assign hosts to providers.
 * Nothing is shared between tests but one constant source.
 */
import { expect, it } from "vitest"
import { createGitProviderHosts } from "./createGitProviderHosts.ts"
import {
  BUILT_IN_HOSTS_ONLY,
  decomposeRepositoryUrl,
  type ProviderSource
} from "./decomposeRepositoryUrl.ts"
import { normalizeRepoUrl, projectContainsRepo } from "./normalizeRepoUrl.ts"

const gitlab = { gitProvider: "gitlab" as const }

it.each<{ url: string; source?: ProviderSource; repoUrl?: string; reason?: string }>([
  { url: " github.com/Ann/tools ", repoUrl: "https://github.com/Ann/tools" },
  { url: "http://GitHub.com/Ann/tools.git?tab=1#top", repoUrl: "http://github.com/Ann/tools" },
  { url: "https://github.com/Ann/tools/tree/main/src", repoUrl: "https://github.com/Ann/tools" },
  { url: "https://gitlab.com/a/b/tools/-/issues/3", repoUrl: "https://gitlab.com/a/b/tools" },
  {
    url: "https://git.example.com:8443/a/b",
    source: gitlab,
    repoUrl: "https://git.example.com:8443/a/b"
  },
  { url: "https://git.example.com/a/b", reason: "unsupported_git_provider" },
  { url: "https://token@github.com/Ann/tools", reason: "invalid_url" },
  { url: "ftp://github.com/Ann/tools", reason: "invalid_url" },
  { url: "git@github.com:Ann/tools", reason: "invalid_url" },
  { url: "https://github.com/Ann", reason: "invalid_repository_path" },
  { url: "https://github.com/Ann/.git", reason: "invalid_repository_path" },
  { url: "https://github.com/Ann//tools", reason: "invalid_repository_path" },
  { url: "https://gitlab.com/-/a/b", reason: "invalid_repository_path" }
])("reads $url as $repoUrl$reason", ({ url, source = BUILT_IN_HOSTS_ONLY, repoUrl, reason }) => {
  // A row with a reason expects a refusal, any other a success. Only the fields named here are
  // compared, so a wrong owner or name shows up through `repoUrl`.
  const expected = reason ? { ok: false, reason } : { ok: true, repoUrl }
  expect(decomposeRepositoryUrl(url, source)).toMatchObject(expected)
})

// The port has to go before the SSH form is matched: otherwise "22" would be read as the owner and
// "Ann" as the name.
it.each([
  "git@github.com:Ann/Tools.git",
  "ssh://git@github.com/Ann/tools/",
  "ssh://git@github.com:22/Ann/tools",
  "GITHUB.com/ann/tools/pulls"
])("knows %s for the same repository", (url) => {
  expect(normalizeRepoUrl(url, BUILT_IN_HOSTS_ONLY)).toBe("https://github.com/ann/tools")
})

it("finds a repository in a project by its provider", () => {
  const repository = {
    repoUrl: "https://git.example.com/a/b/c",
    provider: "gitlab" as const,
    repoId: "1",
    repoOwner: "a/b",
    repoName: "c",
    defaultBranch: "main"
  }
  // The plain folder has no `repoUrl` and is filtered out before a provider is read from it.
  const project = { repositories: [{ directoryPath: "/a" }, repository] }
  expect(projectContainsRepo(project, "git@git.example.com:a/b/c.git")).toBe(true)
  // At GitLab this is owner "a" and name "b", while the project holds owner "a/b" and name "c".
  expect(projectContainsRepo(project, "https://git.example.com/a/b")).toBe(false)
  // Read as the host "nothing" with an empty path, it normalizes to undefined, which must never
  // count as a match.
  expect(projectContainsRepo(project, "nothing")).toBe(false)
})

it("gives a host to the one provider that names it", () => {
  // The port is dropped from the first host. "both.example.com" is claimed twice once its case is
  // lowered, so neither provider gets it, and "?" yields no hostname at all.
  const hosts = {
    github: ["git.example.com:443", "both.example.com"],
    gitlab: ["https://Both.example.com/", "?"]
  }
  expect([...createGitProviderHosts(hosts)]).toEqual([["git.example.com", "github"]])
})
