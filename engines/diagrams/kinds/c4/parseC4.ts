/*
 * Reads C4 statements line by line into flat lists of elements, boundaries and relations, and a
 * map of styles. The first line is skipped, as it holds the keyword. Nesting is kept as indexes:
 * `open` is the stack of boundaries whose brace is not yet closed, and the index on its top is
 * stored in what is declared inside. Each statement is split into a word and its values, and the
 * word decides what is made of them. Whether the ends of a relation exist is not checked here.
 */
import { limits, tooDeep } from "../../limits.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines, type SourceLine } from "../../source/SourceLines.ts"
import { splitAtCommas } from "../../source/splitAtCommas.ts"

export interface C4Element {
  readonly id: string
  /** Such as "person", "system" and "container". */
  readonly kind: string
  readonly isExternal: boolean
  readonly form: "box" | "database" | "queue"
  readonly label: string
  readonly technology: string
  readonly description: string
  /**
   * The index in `boundaries` of the boundary around it, or -1 at the top level.
   */
  readonly boundary: number
}

export interface C4Boundary {
  readonly id: string
  readonly label: string
  readonly kind: string
  /**
   * The index of the outer boundary, or -1. It is lower than the boundary's own index, since the
   * outer one is added first.
   */
  readonly boundary: number
}

export interface C4Relation {
  readonly from: string
  readonly to: string
  readonly label: string
  readonly technology: string
  readonly isMutual: boolean
}

export interface C4Diagram extends DiagramTexts {
  readonly elements: readonly C4Element[]
  readonly boundaries: readonly C4Boundary[]
  readonly relations: readonly C4Relation[]
  /** Colours by the id of their element. */
  readonly styles: ReadonlyMap<string, string>
}

/**
 * The values run up to the last ")" that still lets the rest match, so a label may contain
 * brackets itself. The last two groups tell whether a brace opens and closes on the same line.
 */
const call = /^(\w+)\s*\((.*)\)\s*(\{)?\s*(\})?$/
const element = /^(Person|System|Container|Component)(Db|Queue)?(_Ext)?$/
const boundary = /^(?:(Enterprise|System|Container)_)?Boundary$|^(Deployment_)?Node(?:_[LR])?$/
/**
 * The directions are accepted, but only "Back" has an effect in `makeRelation`.
 */
const relation = /^(BiRel|Rel|RelIndex)(?:_(Up|Down|Left|Right|U|D|L|R|Back))?$/

interface Arguments {
  readonly plain: readonly string[]
  readonly named: ReadonlyMap<string, string>
}

export function parseC4(source: PreparedSource): C4Diagram {
  const { rest, texts } = readTexts(source)
  // A title line in the body replaces the title of the source, and the last such line wins.
  let heading = source.title
  const elements: C4Element[] = []
  const boundaries: C4Boundary[] = []
  const relations: C4Relation[] = []
  const styles = new Map<string, string>()
  const open: { readonly index: number; readonly line: SourceLine }[] = []
  for (const line of readSourceLines(rest).slice(1)) {
    const [, name] = /^title\s+(.*)$/.exec(line.text) ?? []
    if (name) heading = name
    else if (line.text === "}") {
      if (!open.pop()) throw errorAt(line, 'This "}" closes nothing.')
    } else if (line.text !== "{") {
      const [, word, written = "", , closes] = call.exec(line.text) ?? []
      if (!word)
        throw errorAt(line, "A statement is written as a word with its values in brackets.")
      const values = readArguments(written)
      const holder = open.at(-1)?.index ?? -1
      const found = element.exec(word)
      const related = relation.exec(word)
      if (found) elements.push(makeElement(found, values, holder))
      else if (boundary.test(word)) {
        const [id = "", label = id, kind] = values.plain
        // Without a third value, the word itself names the type: "System_Boundary" gives "System",
        // "Deployment_Node" gives "Deployment Node", and a plain "Boundary" gives an empty type.
        const type = kind || word.replace(/_?(?:Boundary|[LR])$/, "").replace("_", " ")
        const index = boundaries.push({ id, label, kind: type, boundary: holder }) - 1
        if (open.length >= limits.depth) throw errorAt(line, tooDeep)
        // The boundary is open from here on even if its "{" stands alone on the next line, where
        // it is passed over. A "}" on the same line means that it holds nothing.
        if (!closes) open.push({ index, line })
      } else if (related) relations.push(makeRelation(related, values))
      else if (word === "UpdateElementStyle") {
        const { named, plain } = values
        // A named colour wins over one given by position. With the values a, red and
        // $borderColor=blue, the style of "a" becomes "fill:red;stroke:blue", and the missing font
        // colour is left out.
        const colors = [
          ["fill", named.get("bgColor") ?? plain[1]],
          ["color", named.get("fontColor") ?? plain[2]],
          ["stroke", named.get("borderColor") ?? plain[3]]
        ]
        const written = colors.flatMap(([key, value]) => (value ? `${key}:${value}` : []))
        styles.set(plain[0] ?? "", written.join(";"))
      } else if (!word.startsWith("Update")) throw errorAt(line, `"${word}" is unknown here.`)
    }
  }
  // The top of the stack is the innermost boundary still open, so the error points there.
  const unclosed = open.at(-1)
  if (unclosed) throw errorAt(unclosed.line, 'This "{" is not closed.')
  return { ...texts(heading), elements, boundaries, relations, styles }
}

/**
 * Separates values given by position from those written as `$name=value`. Named ones take up no
 * position: a, $descr=x, b gives a and b as the first two plain values.
 */
function readArguments(written: string): Arguments {
  const plain: string[] = []
  const named = new Map<string, string>()
  for (const part of splitAtCommas(written)) {
    // A part without a name does not match, so the whole part becomes the value. One pair of
    // quotes around the value is removed afterwards.
    const [, name, value = part] = /^\$(\w+)\s*=\s*(.*)$/.exec(part) ?? []
    const text = value.replace(/^"(.*)"$/, "$1")
    if (name) named.set(name, text)
    else plain.push(text)
  }
  return { plain, named }
}

function makeElement(
  [, kind = "", form, external]: RegExpExecArray,
  { plain, named }: Arguments,
  boundary: number
): C4Element {
  const [id = "", label = id, third = "", fourth = ""] = plain
  // People and systems have no technology.
  const hasTechnology = kind === "Container" || kind === "Component"
  // For containers and components the third value is the technology and the fourth the
  // description. For the other kinds the third is already the description. Named values win in
  // both cases.
  return {
    id,
    label,
    boundary,
    kind: kind.toLowerCase(),
    isExternal: external !== undefined,
    form: form === "Db" ? "database" : form === "Queue" ? "queue" : "box",
    technology: named.get("techn") ?? (hasTechnology ? third : ""),
    description: named.get("descr") ?? (hasTechnology ? fourth : third)
  }
}

function makeRelation([, word, way]: RegExpExecArray, { plain, named }: Arguments): C4Relation {
  // "RelIndex" has an extra value in front, which is dropped so that the rest line up with the
  // other forms.
  const [first = "", second = "", label = "", technology = ""] =
    word === "RelIndex" ? plain.slice(1) : plain
  // "Rel_Back" with a and b is a relation from b to a.
  const [from, to] = way === "Back" ? [second, first] : [first, second]
  return {
    from,
    to,
    label,
    technology: named.get("techn") ?? technology,
    isMutual: word === "BiRel"
  }
}
