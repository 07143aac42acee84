import type { ThemeRegistration } from "shiki/core"
import { codeKinds } from "#shared/code-colours/index.ts"

type Kind = (typeof codeKinds)[number]

/** By the names that grammars give to pieces of code. The longest name that fits decides. */
const scopes: Readonly<Record<Kind, readonly string[]>> = {
  plain: [
    "keyword.operator",
    "meta.embedded",
    "punctuation",
    "storage.modifier.import",
    "storage.modifier.package",
    "storage.type.function.arrow",
    "string variable",
    "variable"
  ],
  keyword: [
    "entity.name.tag",
    "keyword",
    "keyword.operator.expression",
    "keyword.operator.logical.python",
    "keyword.operator.new",
    "keyword.operator.word",
    "markup.heading",
    "storage",
    "variable.language"
  ],
  string: ["markup.inline.raw", "markup.inserted", "punctuation.definition.string", "string"],
  number: [
    "constant",
    "entity.other.attribute-name",
    "keyword.other.unit",
    "markup.deleted",
    "support.constant"
  ],
  function: [
    "entity.name.class",
    "entity.name.function",
    "entity.name.section",
    "entity.name.type",
    "markup.underline.link",
    "meta.object-literal.key",
    "support.class",
    "support.function",
    "support.type"
  ],
  comment: ["comment", "markup.quote", "punctuation.definition.comment"]
}

/** Colours stand for kinds here: the page has the real ones, light and dark. */
const colourOf = (kind: Kind): string => `#00000${codeKinds.indexOf(kind)}`

export function kindOfColour(colour: string | undefined): number {
  return Number(colour?.at(-1) ?? 0)
}

export const codeTheme = {
  name: "kinds",
  type: "light",
  fg: colourOf("plain"),
  bg: "#ffffff",
  settings: codeKinds.map((kind) => ({
    scope: [...scopes[kind]],
    settings: { foreground: colourOf(kind) }
  }))
} satisfies ThemeRegistration
