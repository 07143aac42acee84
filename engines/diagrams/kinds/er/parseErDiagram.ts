/*
 * Reads the text of an ER diagram into entities, relationships and styles, one line at a time.
 * While an attribute block is open, each line goes to `readAttributes`; otherwise a line is tried
 * as a direction, a relationship, a style statement and a declaration, in that order.
 * Relationships and declarations fill the same map, so an entity exists from its first mention and
 * later lines build on it. A line that fits nothing raises an error at its place.
 */
import type { Direction } from "../../graph/Graph.ts"
import { limits, tooMany } from "../../limits.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readDirection } from "../../source/readDirection.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines, type SourceLine } from "../../source/SourceLines.ts"
import { StyleBook } from "../../source/StyleBook.ts"

export interface Attribute {
  readonly type: string
  readonly name: string
  /** Such as "PK" and "FK". */
  readonly keys: string
  readonly comment: string
}

export interface Entity {
  readonly id: string
  label: string
  readonly attributes: Attribute[]
}

export type Cardinality = "zero-or-one" | "one" | "zero-or-more" | "one-or-more"

export interface Relationship {
  readonly from: string
  readonly to: string
  readonly start: Cardinality
  readonly end: Cardinality
  readonly isIdentifying: boolean
  readonly label: string
}

export interface ErDiagram extends DiagramTexts {
  readonly direction: Direction
  readonly entities: ReadonlyMap<string, Entity>
  readonly relationships: readonly Relationship[]
  readonly styles: StyleBook
}

const name = '("[^"]+"|[\\w\\u0080-\\uffff]+(?:[-.]\\w+)*)'
/** Looks may follow on a name. */
const styledName = `${name}(?::::([\\w,-]+))?`
/**
 * A crow's foot is written with "}" left of the line and with "{" right of it, so each side needs
 * a pattern of its own.
 */
const cardinality = "(\\|o|\\|\\||\\}o|\\}\\|)"
const mirrored = "(o\\||\\|\\||o\\{|\\|\\{)"
const words =
  "(zero or one|one or zero|zero or more|zero or many|many\\(0\\)|0\\+|one or more|one or many|many\\(1\\)|1\\+|only one|1)"
/**
 * `A ||--o{ B : has` gives from A, start "one", line "--", end "zero-or-more", to B and label
 * "has".
 */
const symbols = new RegExp(
  `^${styledName}\\s*${cardinality}(--|\\.\\.|-\\.|\\.-)${mirrored}\\s*${styledName}\\s*(?::\\s*(.*))?$`
)
const spoken = new RegExp(
  `^${styledName}\\s+${words}\\s+(to|optionally to)\\s+${words}\\s+${styledName}\\s*(?::\\s*(.*))?$`
)
const declaration = new RegExp(
  `^${name}\\s*(?:\\[\\s*(?:"([^"]*)"|([^\\]]*))\\s*\\])?\\s*(?::::([\\w,-]+))?\\s*(?:\\{(.*))?$`
)
/** A type and a name, then keys and a comment. Several may stand on one line. */
const attribute =
  /([^\s"{}]+)\s+([^\s"{}]+)(?:\s+((?:PK|FK|UK)(?:\s*,\s*(?:PK|FK|UK))*)(?![^\s"}]))?(?:\s*"([^"]*)")?\s*/y

const cardinalities: Readonly<Record<string, Cardinality>> = {
  "|o": "zero-or-one",
  "o|": "zero-or-one",
  "zero or one": "zero-or-one",
  "one or zero": "zero-or-one",
  "||": "one",
  "only one": "one",
  "1": "one",
  "}o": "zero-or-more",
  "o{": "zero-or-more",
  "zero or more": "zero-or-more",
  "zero or many": "zero-or-more",
  "many(0)": "zero-or-more",
  "0+": "zero-or-more",
  "}|": "one-or-more",
  "|{": "one-or-more",
  "one or more": "one-or-more",
  "one or many": "one-or-more",
  "many(1)": "one-or-more",
  "1+": "one-or-more"
}

export function parseErDiagram(source: PreparedSource): ErDiagram {
  const { rest, texts } = readTexts(source)
  const entities = new Map<string, Entity>()
  const relationships: Relationship[] = []
  const styles = new StyleBook()
  let direction: Direction = "TB"
  let open: { readonly entity: Entity; readonly line: SourceLine } | null = null
  // Finds an entity or makes it, with its id as its first label. Quotes are dropped, so `"A"` and
  // `A` are the same entity.
  const take = (written: string): Entity => {
    const id = written.replaceAll('"', "")
    let entity = entities.get(id)
    if (!entity) entities.set(id, (entity = { id, label: id, attributes: [] }))
    return entity
  }
  // The first line, where the keyword stands, is no statement.
  for (const line of readSourceLines(rest).slice(1)) {
    const { text } = line
    if (open) {
      if (readAttributes(text, line, open.entity)) open = null
      continue
    }
    const way = readDirection(text)
    const joined = symbols.exec(text) ?? spoken.exec(text)
    const declared = declaration.exec(text)
    if (way) direction = way
    else if (joined) {
      const [, from, fromStyle, start, line, end, to, toStyle, label = ""] = joined
      const ends = { from: take(from!).id, to: take(to!).id }
      if (fromStyle) styles.addClass(ends.from, fromStyle)
      if (toStyle) styles.addClass(ends.to, toStyle)
      relationships.push({
        ...ends,
        start: cardinalities[start!]!,
        end: cardinalities[end!]!,
        isIdentifying: line === "--" || line === "to",
        label: label.replaceAll('"', "")
      })
    } else if (styles.read(text)) continue
    else if (declared) {
      const [, id, quoted, plain, style, block] = declared
      const entity = take(id!)
      // A declaration without a label keeps the one that an earlier line gave.
      entity.label = quoted ?? plain ?? entity.label
      if (style) styles.addClass(entity.id, style)
      // `A {` gives an empty block, not an undefined one, so it opens too. `A { int age }` is read
      // whole and leaves nothing open.
      if (block !== undefined && !readAttributes(block.trim(), line, entity)) {
        open = { entity, line }
      }
    } else throw errorAt(line, "This is neither an entity nor a relationship.")
  }
  if (open) throw errorAt(open.line, 'This "{" is not closed.')
  return {
    ...texts(),
    direction,
    entities,
    relationships,
    styles
  }
}

/** Gives an entity the attributes of a text. Tells whether its block ends there. */
function readAttributes(text: string, line: SourceLine, { attributes }: Entity): boolean {
  let at = 0
  while (at < text.length) {
    if (text[at] === "}" && at === text.length - 1) return true
    // The pattern is sticky and shared, so its position must be set before each match.
    attribute.lastIndex = at
    const found = attribute.exec(text)
    if (!found) throw errorAt(line, "An attribute has a type and a name, then keys and a comment.")
    const [, type = "", name = "", keys = "", comment = ""] = found
    attributes.push({ type, name, keys: keys.replaceAll(/\s*,\s*/g, ", "), comment })
    if (attributes.length > limits.items) throw errorAt(line, tooMany)
    at = attribute.lastIndex
  }
  return false
}
