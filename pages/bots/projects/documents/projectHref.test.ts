/*
 * Checks that a link made by `projectHref` is read back as the same post, and that links which
 * lead elsewhere or nowhere give null.
 */
import { expect, it } from "vitest"
import { projectHref, projectPostOfHref } from "./projectHref.ts"

const origin = "https://app.oska.example"
/**
 * Both ids hold signs that have a meaning in an address, so the link has to escape them:
 * `/bots/projects/a%2Fb?post=p%3F`.
 */
const post = { projectId: "a/b", postId: "p?" }
const href = projectHref("a/b", post)

it.each([
  { to: "a post of the app", href, post },
  { to: "the same with its address", href: origin + href, post },
  { to: "a thread", href: `${href}&thread=t`, post: { ...post, threadId: "t" } },
  { to: "another website", href: `https://evil.example${href}`, post: null },
  { to: "another website, without saying how", href: `//evil.example${href}`, post: null },
  { to: "a project", href: "/bots/projects/a", post: null },
  { to: "what can't be read", href: "/bots/projects/%E0%A4%A?post=p", post: null },
  { to: "nothing", href: undefined, post: null }
])("finds the post in a link to $to", ({ href: link, post: found }) => {
  expect(projectPostOfHref(link, origin)).toEqual(found)
})
