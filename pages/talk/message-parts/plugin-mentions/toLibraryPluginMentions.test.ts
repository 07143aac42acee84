/*
 * Covers the choice between plugins of one name, and what becomes of their icons and ids.
 */
import { expect, it } from "vitest"
import { toLibraryPluginMentions } from "./toLibraryPluginMentions.ts"

const icon = (variant: string) => ({ variant, glyph: "plugin" })

it("knows each plugin by its name; one that can be used comes first", () => {
  // Plugin 2 wins over 1, which is not ready, and over 3, which comes later. The id "a/b" shows
  // that a slash is escaped in the path.
  const mentions = toLibraryPluginMentions([
    { id: "1", name: "letters", status: "loading", icon: icon("danger") },
    { id: "2", name: "letters", status: "ready", icon: icon("brand") },
    { id: "3", name: "letters", status: "ready", icon: icon("grey") },
    { id: "a/b", name: "plain", status: "loading" },
    { id: "5", name: "broken", status: "ready", icon: { variant: "brand", pixels: ["OOO"] } }
  ])
  expect(Object.fromEntries(mentions)).toEqual({
    letters: { icon: icon("brand"), href: "/plugins/2" },
    plain: { icon: null, href: "/plugins/a%2Fb" },
    broken: { icon: null, href: "/plugins/5" }
  })
})
