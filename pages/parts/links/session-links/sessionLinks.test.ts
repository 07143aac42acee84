/*
 * Checks the limit on session titles, and that the text search and the markdown transform agree on
 * which addresses are complete.
 */
import { expect, it } from "vitest"
import {
  appendSource,
  createInitialParserState,
  createMarkdownTransformPlan,
  parseSource
} from "#engines/markdown/index.ts"
import { sessionLinksIn, sessionLinksOf } from "./sessionLinksOf.ts"
import { SESSION_LINKS_TRANSFORM } from "./sessionLinksTransform.ts"

const link = (id: string) => `wendle://code-session/${id}`

it("finds the links of at most twenty sessions, each link once", () => {
  const ids = Array.from({ length: 21 }, (_, index) => `s${index}`)
  // The slash makes another href for a session that is already counted, so it passes even after
  // s20, the twenty-first session, was dropped.
  const twice = `${link("s0")}/`
  const others = ["https://a.test/", link("a/b"), "other://code-session/s1", "wendle://chat/1"]
  const found = sessionLinksOf([...others, ...ids.map(link), link("s1"), twice], "wendle")
  expect(found).toEqual([
    ...ids.slice(0, 20).map((sessionId) => ({ href: link(sessionId), sessionId })),
    { href: twice, sessionId: "s0" }
  ])
})

it("links the address of a session in a text, once all of it is there", () => {
  const state = createInitialParserState()
  const plan = createMarkdownTransformPlan([SESSION_LINKS_TRANSFORM], true)
  // The second address comes as "s" and then "2". While the text ends there it may still grow, so
  // s2 counts only once " too" follows.
  const found = [`See **${link("s1")}** and ${link("s")}`, "2", " too"].map((chunk) => {
    const { ast } = parseSource(appendSource(state, chunk), plan)
    const links = JSON.stringify(ast).match(/(?<="url":")[^"]*/g) ?? []
    expect(sessionLinksIn(state.source, true)).toEqual(links)
    return links
  })
  expect(found).toEqual([[link("s1")], [link("s1")], [link("s1"), link("s2")]])
})
