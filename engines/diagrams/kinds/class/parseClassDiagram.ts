/*
 * Reads a class diagram line by line into classes, namespaces, relations, notes and styles.
 * `ClassReader` holds the state between lines: while the body of a class is open, a line is a
 * member of it, and otherwise the statement forms are tried in a fixed order. Classes are made by
 * `#take` at their first mention, so a relation may name a class before its declaration. `end` has
 * to be called after the last line, since it reports a brace left open.
 */
import type { Direction } from "../../graph/Graph.ts"
import { joinLines } from "../../source/joinLines.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readDirection } from "../../source/readDirection.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines, type SourceLine } from "../../source/SourceLines.ts"
import { StyleBook } from "../../source/StyleBook.ts"

export interface ClassBox {
  readonly id: string
  /**
   * It can change because a relation may have made the class before a declaration gives its label.
   */
  label: string
  readonly annotations: string[]
  readonly attributes: string[]
  readonly methods: string[]
  /** The index of its namespace, or -1. */
  namespace: number
}

export type RelationEnd =
  | "none"
  | "extension"
  | "composition"
  | "aggregation"
  | "dependency"
  | "lollipop"

export interface Relation {
  readonly from: string
  readonly to: string
  readonly start: RelationEnd
  readonly end: RelationEnd
  readonly isDotted: boolean
  readonly startText: string
  readonly endText: string
  readonly label: string
}

export interface ClassNote {
  /** Absent for a note that stands by itself. */
  readonly target: string | undefined
  readonly text: string
}

export interface ClassDiagram extends DiagramTexts {
  readonly direction: Direction
  readonly classes: ReadonlyMap<string, ClassBox>
  readonly namespaces: readonly string[]
  readonly relations: readonly Relation[]
  readonly notes: readonly ClassNote[]
  readonly styles: StyleBook
}

/** Two dots are a relation, or a row of them could be read in too many ways. */
const name = "(`[^`]+`|(?:\\.?[\\w$\\u0080-\\uffff])+(?:-\\w+)*(?:~.{1,200}?~(?!\\w))?)"
/**
 * The line `A "1" <|-- "many" B : owns` gives A, the text 1, the sign "<|", the line "--", no end
 * sign, the text many, B and the label owns. An "o" after the line is a sign only before a blank
 * or a quote, so `A --order` leads to the class "order".
 */
const relation = new RegExp(
  `^${name}\\s*(?:"([^"]*)")?\\s*(<\\|?|\\*|o|\\(\\))?(--|\\.\\.)(\\|?>|\\*|o(?=[\\s"])|\\(\\))?` +
    `\\s*(?:"([^"]*)")?\\s*${name}\\s*(?::\\s*(.*))?$`
)
const declaration = new RegExp(
  `^class\\s+${name}\\s*(?:\\["([^"]*)"\\])?\\s*(?::::([\\w-]+))?\\s*(?:<<(.+?)>>)?\\s*(?:(\\{)\\s*([^{}]*?)\\s*(\\})?)?$`
)
const member = new RegExp(`^${name}\\s*:\\s*(.+)$`)
/**
 * Without a name it fits a line in the body of a class, and with one a line outside it.
 */
const annotation = new RegExp(`^<<(.+?)>>\\s*${name}?$`)
const note = /^note\s+(?:for\s+(\S+)\s+)?"([^"]*)"$/
/**
 * The quoted part may run over line breaks. Such notes are joined before the source is split into
 * lines, because `note` has to find the whole text on one line.
 */
const longNote = /^[^\S\n]*note\b[^"\n]*"[^"]*"[^\n]*/gm
const ignored = /^(?:click|link|callback)\s/
const withClass = new RegExp(`^${name}:::([\\w-]+)$`)

const ends: Readonly<Record<string, RelationEnd>> = {
  "<|": "extension",
  "|>": "extension",
  "*": "composition",
  o: "aggregation",
  "<": "dependency",
  ">": "dependency",
  "()": "lollipop"
}

export function parseClassDiagram(source: PreparedSource): ClassDiagram {
  const { rest, texts } = readTexts(source)
  const reader = new ClassReader()
  for (const line of readSourceLines(joinLines(rest, longNote)).slice(1)) reader.read(line)
  reader.end()
  const { direction, classes, namespaces, relations, notes, styles } = reader
  return {
    ...texts(),
    direction,
    classes,
    namespaces,
    relations,
    notes,
    styles
  }
}

class ClassReader {
  direction: Direction = "TB"
  readonly classes = new Map<string, ClassBox>()
  readonly namespaces: string[] = []
  readonly relations: Relation[] = []
  readonly notes: ClassNote[] = []
  readonly styles = new StyleBook("cssClass")
  /**
   * The line is kept for the error in `end`, which points to where the brace was opened.
   */
  #openClass: { readonly box: ClassBox; readonly line: SourceLine } | null = null
  /**
   * Holds the line of the open namespace. Its index needs no field, as it is the last entry in
   * `namespaces`.
   */
  #openNamespace: SourceLine | null = null

  read(line: SourceLine): void {
    const { text } = line
    if (this.#openClass) {
      // The last member may stand before the "}" that ends its class.
      const isLast = text.endsWith("}") && !text.includes("{")
      // "+size() }" adds the member "+size()" and closes the class. A lone "}" leaves an empty
      // text, which adds nothing. A line with a "{" of its own does not close it.
      const member = isLast ? text.slice(0, -1).trimEnd() : text
      if (member) addMember(this.#openClass.box, member)
      if (isLast) this.#openClass = null
      return
    }
    // A line that the style book accepts goes no further, so the class and relation patterns do
    // not see it.
    if (ignored.test(text) || this.styles.read(text)) return
    const way = readDirection(text)
    if (way) this.direction = way
    else if (/^namespace\s/.test(text)) {
      // "namespace Shop {" leaves "Shop"; quotes, backticks and square brackets are dropped as
      // well.
      this.namespaces.push(text.replace(/^namespace\s+|\s*\{$/g, "").replaceAll(/["`[\]]/g, ""))
      this.#openNamespace = line
    } else if (text === "}" && this.#openNamespace) this.#openNamespace = null
    else if (!this.#readClass(text, line) && !this.#readRelation(text)) this.#readRest(text, line)
  }

  end(): void {
    // A class may stand open inside an open namespace, and then the inner one is reported.
    const open = this.#openClass?.line ?? this.#openNamespace
    if (open) throw errorAt(open, 'This "{" is not closed.')
  }

  #readClass(text: string, line: SourceLine): boolean {
    const found = declaration.exec(text)
    if (!found) return false
    const [, id, label, style, annotated, opens, member, closes] = found
    const box = this.#take(id!)
    if (label !== undefined) box.label = label
    if (style) this.styles.addClass(box.id, style)
    if (annotated) box.annotations.push(annotated)
    if (member) addMember(box, member)
    // A body that opens and closes on one line leaves no class open, so the next line is read as a
    // new statement.
    if (opens && !closes) this.#openClass = { box, line }
    return true
  }

  #readRelation(text: string): boolean {
    const found = relation.exec(text)
    if (!found) return false
    const [, from, startText = "", start = "", line, end = "", endText = "", to, label = ""] = found
    // The ends are stored as ids from `#take`, which makes classes not yet known. A relation that
    // names "List~int~" therefore refers to "List".
    this.relations.push({
      from: this.#take(from!).id,
      to: this.#take(to!).id,
      startText,
      endText,
      label,
      start: ends[start] ?? "none",
      end: ends[end] ?? "none",
      isDotted: line === ".."
    })
    return true
  }

  #readRest(text: string, line: SourceLine): void {
    const [, annotated, target] = annotation.exec(text) ?? []
    const [, id, described] = member.exec(text) ?? []
    const [, noted, words] = note.exec(text) ?? []
    // This has to be checked before `id` below: "A:::warm" also fits the member pattern, as the
    // class "A" with the member "::warm".
    const [, styled, style] = withClass.exec(text) ?? []
    if (annotated && target) this.#take(target).annotations.push(annotated)
    else if (words !== undefined)
      this.notes.push({ target: noted && this.#take(noted).id, text: words })
    else if (styled) this.styles.addClass(this.#take(styled).id, style!)
    else if (id) addMember(this.#take(id), described!)
    else throw errorAt(line, "This is neither a class nor a relation.")
  }

  /**
   * Finds a class by its written name or makes it. Type parameters belong to the label but not to
   * the id, so "List~int~" and "List" are the same class. Label and namespace are set when the
   * class is made, so it stays in the namespace where it was first mentioned.
   */
  #take(written: string): ClassBox {
    const plain = written.replaceAll("`", "")
    const id = plain.endsWith("~") ? plain.slice(0, plain.indexOf("~")) : plain
    let box = this.classes.get(id)
    if (!box) {
      const namespace = this.#openNamespace ? this.namespaces.length - 1 : -1
      const lists = { annotations: [], attributes: [], methods: [] }
      box = { id, label: readGenerics(plain), ...lists, namespace }
      this.classes.set(id, box)
    }
    return box
  }
}

/**
 * An annotation such as "<<interface>>" may stand among the members. Otherwise, a "(" anywhere in
 * the text makes it a method.
 */
function addMember(box: ClassBox, text: string): void {
  const annotated = annotation.exec(text)?.[1]
  if (annotated) box.annotations.push(annotated)
  else (text.includes("(") ? box.methods : box.attributes).push(writeMember(text))
}

/** A "*" after a name means abstract, a "$" static. What a method returns follows. */
function writeMember(text: string): string {
  // "+area()* int" splits into "+area()", "*" and "int", and ends up as "+area() : int" in
  // italics.
  const [, method, sign, returned = ""] = /^(.*\))\s*([*$])?\s*:?\s*(.*)$/.exec(text) ?? []
  // Text with a ")" has been read as a method, so a sign at the end is looked for here only in the
  // others: "count$" becomes an underlined "count".
  const attribute = method ? null : /^(.*?)([*$])$/.exec(text)
  const plain = method ?? attribute?.[1] ?? text
  const mark = sign ?? attribute?.[2]
  // The sign may also follow the return type, as in "area() int$". One found there wins over one
  // right after the brackets.
  const [, result = "", lateMark = mark] = /^(.*?)([*$])?$/.exec(returned) ?? []
  const written = readGenerics(result ? `${plain} : ${result}` : plain)
  return lateMark === "*" ? `<i>${written}</i>` : lateMark === "$" ? `<u>${written}</u>` : written
}

/** `List~List~int~~` is how sources write `List<List<int>>`. As an entity, since "<" begins a tag. */
function readGenerics(text: string): string {
  if (!text.includes("~")) return text
  // A "~" at the very start is a mark of visibility and not a bracket, so it is set aside and put
  // back unchanged.
  const [, visibility = "", rest = ""] = /^(~?)(.*)$/.exec(text)!
  // The first half of the signs opens, the second closes.
  return (
    visibility +
    rest.replaceAll(/~([^\s~][^~]*|)(?=~|$)|~/g, (found, inner: string | undefined) => {
      // A "~" with a name right after it opens, and the others close. In "List~int~ items", "~int"
      // becomes "#lt;int", and the "~" before the blank becomes ">".
      return inner ? `#lt;${inner}` : ">"
    })
  )
}
