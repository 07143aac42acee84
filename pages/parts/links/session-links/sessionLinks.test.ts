import { expect, it } from "vitest"
import { sessionLinksOf } from "./sessionLinksOf.ts"

const link = (id: string) => `wendle://code-session/${id}`

it("finds the links of at most twenty sessions, each link once", () => {
  const ids = Array.from({ length: 21 }, (_, index) => `s${index}`)
  const twice = `${link("s0")}/`
  const others = ["https://a.test/", link("a/b"), "other://code-session/s1", "wendle://chat/1"]
  const found = sessionLinksOf([...others, ...ids.map(link), link("s1"), twice], "wendle")
  expect(found).toEqual([
    ...ids.slice(0, 20).map((sessionId) => ({ href: link(sessionId), sessionId })),
    { href: twice, sessionId: "s0" }
  ])
})
