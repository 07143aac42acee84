/*
 * Builds a highlighter theme from a handful of colours. A fixed table sorts grammar scopes into
 * the kinds of code, and the builder turns each kind into one rule with the caller's colour for
 * it.
 */
import type { ThemeRegistration } from "shiki/core"
import type { codeKinds } from "./index.ts"

/**
 * Taken from the list itself, so a kind added there fails to compile until the scope table and the
 * looks have it too.
 */
export type CodeKind = (typeof codeKinds)[number]

/** By the names that grammars give to pieces of code. The longest name that fits decides. */
const scopes: Readonly<Record<CodeKind, readonly string[]>> = {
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

export interface CodeThemeLook {
  readonly name: string
  readonly type: "dark" | "light"
  /** As `#rrggbb`. */
  readonly background: string
  readonly colours: Readonly<Record<CodeKind, string>>
}

/** A highlighter's theme that draws each kind of code in one colour. */
export function createCodeTheme({ name, type, background, colours }: CodeThemeLook) {
  // `fg` draws what no scope matches, so it shares the colour of `plain`. More specific scopes win
  // across the rules: `keyword.operator` is plain, yet `keyword.operator.new` takes the keyword
  // colour. The lists are copied because the theme type wants mutable arrays.
  return {
    name,
    type,
    fg: colours.plain,
    bg: background,
    settings: (Object.keys(scopes) as CodeKind[]).map((kind) => ({
      scope: [...scopes[kind]],
      settings: { foreground: colours[kind] }
    }))
  } satisfies ThemeRegistration
}
