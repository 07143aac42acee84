import { expect, it } from "vitest"
import { toLibraryPluginMentions } from "./toLibraryPluginMentions.ts"

const icon = (variant: string) => ({ variant, glyph: "plugin" })

it("knows each plugin by its name; one that can be used comes first", () => {
  const mentions = toLibraryPluginMentions([
    { name: "letters", status: "loading", icon: icon("danger") },
    { name: "letters", status: "ready", icon: icon("brand") },
    { name: "letters", status: "ready", icon: icon("grey") },
    { name: "plain", status: "loading" },
    { name: "broken", status: "ready", icon: { variant: "brand", pixels: ["OOO"] } }
  ])
  expect(Object.fromEntries(mentions)).toEqual({
    letters: { icon: icon("brand") },
    plain: { icon: null },
    broken: { icon: null }
  })
})
