import compile from "icu-minify/compile"

/** A text as the screen has it: words, and places that the app fills in. */
export type Template = readonly (string | { readonly place: string })[]

/** In a compiled text, what stands behind an argument's name: a select, a plural or an ordinal has choices. */
const kindsWithChoices = new Set<unknown>([1, 2, 3])

/** All forms of a text in ICU syntax, without its tags: one for each case and each plural. */
export function readTemplates(text: string): readonly Template[] {
  return readAll(compile(text), "")
}

function readAll(nodes: unknown, counted: string): readonly Template[] {
  if (!Array.isArray(nodes)) return [[String(nodes)]]
  return nodes.reduce<readonly Template[]>(
    (begun, node) => {
      const forms = readNode(node, counted)
      return begun.flatMap((start) => forms.map((form) => start.concat(form)))
    },
    [[]]
  )
}

function readNode(node: unknown, counted: string): readonly Template[] {
  if (node === 0) return [[{ place: counted }]]
  if (!Array.isArray(node)) return [[String(node)]]
  const [name, kind, choices] = node as [string, unknown, object]
  if (kindsWithChoices.has(kind)) {
    return Object.values(choices).flatMap((choice) => readAll(choice, name))
  }
  const isTag = node.length > 1 && typeof kind !== "number"
  return isTag ? readAll(node.slice(1), counted) : [[{ place: name }]]
}
