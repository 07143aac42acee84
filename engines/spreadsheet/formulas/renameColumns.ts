import { tokenizeFormula } from "./tokenizeFormula.ts"

/** A table some of whose columns have other names now. */
export interface RenamedTable {
  readonly name: string
  /** By the old names. */
  readonly columns: ReadonlyMap<string, string>
}

/** A formula with the new names. Within the table itself, some programs leave out the table's own. */
export function renameColumns(
  formula: string,
  { name, columns }: RenamedTable,
  isOwnTable = false
): string {
  if (!formula.includes("[")) return formula
  const tokens = tokenizeFormula(formula)
  return tokens
    .map(({ kind, text }, at) => {
      if (kind !== "brackets") return text
      const [before, after] = [tokens[at - 1], tokens[at + 1]]
      const isNamed = before?.kind === "name" && isSameName(before.text, name)
      const isBare = before?.kind !== "name" && after?.kind !== "name" && after?.kind !== "sheet"
      return isNamed || (isOwnTable && isBare) ? renameInBrackets(text, columns) : text
    })
    .join("")
}

const isSameName = (one: string, other: string): boolean =>
  one.toLowerCase() === other.toLowerCase()

/** Of [Price], [@Price], [[#This Row],[Price]], [[Price]:[Sum]], and [[#This Row],Price] as some programs have it. */
function renameInBrackets(brackets: string, columns: RenamedTable["columns"]): string {
  const find = (written: string): string | undefined => {
    const column = written.trim().replaceAll(/'(.)/gs, "$1")
    const [, name] = Array.from(columns).find(([old]) => isSameName(old, column)) ?? []
    return name?.replaceAll(/['[\]#@]/g, "'$&")
  }
  const inner = brackets.slice(1, -1)
  if (/^\s*@?\s*\[/.test(inner)) {
    const renamed = inner.replaceAll(/\[((?:'.|[^'[\]])*)\]/gs, (item, written: string) => {
      const name = find(written)
      return name === undefined ? item : `[${name}]`
    })
    return `[${renamed.replace(/(?<=\],)([^[\]]+)$/, (written) => {
      const name = find(written)
      return name === undefined ? written : `[${name}]`
    })}]`
  }
  const [, row = "", written = ""] = /^(@?)(.*)$/s.exec(inner) ?? []
  const name = find(written)
  if (name === undefined) return brackets
  return row ? `[@[${name}]]` : `[${name}]`
}
