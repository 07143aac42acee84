/*
 * Tests the command for theme colours and fonts through a whole editor session. The helper builds
 * a deck file, may rewrite its theme, applies the command and gives back one string, either the
 * saved theme or the refusal, so each test needs a single comparison.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from "fflate"
import { expect, it } from "vitest"
import { writeDeck } from "../fixtures/writeDeck.ts"
import { readPptx } from "../reading/deck/readPptx.ts"
import type { ThemeCommands } from "./commands/themeCommands.ts"
import { createEditorSession } from "./session/EditorSession.ts"

const THEME = "ppt/theme/theme1.xml"

/** The theme after the command, or why it was refused. */
function edit(
  scheme: ThemeCommands["updateThemeScheme"],
  rewrite: (theme: string) => string = (theme) => theme
): string {
  // The theme is rewritten in the zip before the deck is read, so the session meets it as it would
  // in a file from elsewhere.
  const parts = unzipSync(writeDeck({ slides: [[]] }))
  const theme = rewrite(strFromU8(parts[THEME]!))
  const file = zipSync({ ...parts, [THEME]: strToU8(theme) })
  const session = createEditorSession(readPptx(file, { isEditable: true }))
  const result = session.applyAll([{ kind: "updateThemeScheme", ...scheme }])
  // Taken from the saved file, not from the model, so writing is tested too.
  return result.ok ? strFromU8(unzipSync(session.save())[THEME]!) : result.message
}

// The pattern renames the prefix a to t in opening tags, closing tags and the xmlns declaration.
// The lookahead for ":" or "=" spares longer names that merely begin with an a.
it("changes colours and fonts of a theme, whatever its prefix is", () => {
  const theme = edit(
    { colorScheme: { accent2: "c0ffee" }, fontScheme: { major: { latin: "A & B", cs: "Arial" } } },
    (text) => text.replaceAll(/(<\/?|xmlns:)a(?=[:=])/g, "$1t")
  )
  // The colour comes out in capitals between untouched neighbours. In the fonts, ea was not given
  // and keeps its empty typeface.
  expect(theme).toContain(`</t:accent1><t:accent2><t:srgbClr val="C0FFEE"/></t:accent2><t:accent3>`)
  expect(theme).toContain(
    `<t:majorFont><t:latin typeface="A &amp; B"/><t:ea typeface=""/><t:cs typeface="Arial"/></t:majorFont><t:minorFont><t:latin typeface="Calibri"/>`
  )
})

/**
 * A valid change, so a refusal can only be due to the theme.
 */
const red = { colorScheme: { accent1: "FF0000" } }

// The first four cases fail for what the command holds, the last for what the theme holds.
it.each([
  {
    what: "nothing to change",
    scheme: {},
    refusal: "at least one color or font field must be provided"
  },
  {
    what: "no colour",
    scheme: { colorScheme: {} },
    refusal: "colorScheme must contain at least one color field"
  },
  {
    what: "a colour by its name",
    scheme: { colorScheme: { dk1: "black" } },
    refusal: "colorScheme.dk1 must be a 6-digit hex color"
  },
  {
    what: "a font with a tab in its name",
    scheme: { fontScheme: { minor: { latin: "A\tB" } } },
    refusal: "fontScheme.minor.latin contains a character forbidden in an XML attribute"
  },
  {
    what: "a theme with two schemes",
    scheme: red,
    rewrite: (text: string) => text.replace("<a:fontScheme", `<a:clrScheme name=""/><a:fontScheme`),
    refusal: "theme must contain exactly one a:clrScheme element"
  }
])("refuses $what", ({ scheme, rewrite, refusal }) => {
  expect(edit(scheme, rewrite)).toBe(`updateThemeScheme: ${refusal}`)
})
