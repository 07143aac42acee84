/*
 * Checks which addresses count as links of a connected provider and what they point to. Each row
 * runs parseRichLinkUrl and then the resolver for the host, and flattens the target into one
 * string.
 */
import { expect, it } from "vitest"
import { parseRichLinkUrl, resolveGithubTarget, resolveGitlabTarget } from "./gitTargets.ts"

/**
 * The port belongs to the host, so lab.test without 8443 is not connected and gives null.
 */
const hosts = { github: new Set(["git.test"]), gitlab: new Set(["lab.test:8443"]) }

// In group/-/part/b/-/merge_requests/7 the last "-" ends the project's path, so the earlier one
// stays in it.
it.each([
  { href: "https://git.test/a/b/pull/12/files", target: "github_pull_request a/b 12" },
  { href: "https://git.test/a/b/pull/12#issuecomment-1", target: "unsupported" },
  { href: "https://git.test/a/b/issues/12#issuecomment-1", target: "github_issue a/b 12" },
  { href: "https://git.test/a/b/issues/12a", target: "unsupported" },
  { href: "https://git.test/a/b", target: "unsupported" },
  {
    href: "https://lab.test:8443/group/-/part/b/-/merge_requests/7/diffs",
    target: "gitlab_merge_request group/-/part/b 7"
  },
  { href: "https://lab.test:8443/group/b/-/issues/7", target: "gitlab_issue group/b 7" },
  { href: "https://lab.test:8443/group/b/merge_requests/7", target: "unsupported" },
  { href: "https://lab.test:8443/-/issues/7", target: "unsupported" },
  { href: "https://lab.test/group/b/-/issues/7", target: null },
  { href: "http://git.test/a/b/pull/12", target: null },
  { href: "https://me@git.test/a/b/pull/12", target: null },
  { href: "", target: null }
])("reads $href as $target", ({ href, target }) => {
  const url = parseRichLinkUrl(href, hosts)
  const resolve = url?.host === "git.test" ? resolveGithubTarget : resolveGitlabTarget
  const found = url && resolve(url)
  const named = found && "number" in found ? `${found.repoFullName} ${found.number}` : ""
  // Null stays null here, which keeps a refused address apart from an "unsupported" target.
  expect(found && `${found.type} ${named}`.trim()).toBe(target)
})
