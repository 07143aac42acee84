/*
 * Reads an architecture diagram line by line, in a single pass, into a map of items and a list of
 * edges. Order matters in the source: a parent group and both ends of an edge must stand on
 * earlier lines, else an error is thrown for that line. The map therefore holds each group before
 * its members, which lets a renderer walk it backwards to meet inner groups first.
 */
import { limits, tooDeep } from "../../limits.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines } from "../../source/SourceLines.ts"

export type Side = "L" | "R" | "T" | "B"

export interface ArchitectureItem {
  readonly id: string
  readonly kind: "group" | "service" | "junction"
  readonly icon: string
  readonly label: string
  readonly parent: string | undefined
}

export interface ArchitectureEnd {
  readonly id: string
  readonly side: Side
  readonly hasArrow: boolean
  /** The edge ends at the border of the item's group. */
  readonly isAtGroup: boolean
}

export interface ArchitectureEdge {
  readonly from: ArchitectureEnd
  readonly to: ArchitectureEnd
  readonly label: string
}

export interface Architecture extends DiagramTexts {
  readonly items: ReadonlyMap<string, ArchitectureItem>
  readonly edges: readonly ArchitectureEdge[]
}

/**
 * Takes "service db(disk)[Main] in api" apart into kind, id, icon, label and parent. A quoted text
 * may stand in place of the icon, and becomes the label when there are no brackets.
 */
const item =
  /^(group|service|junction)\s+([\w-]+)\s*(?:\(([^)]*)\)|"([^"]*)")?\s*(?:\[(?:"([^"]*)"|([^\]]*))\])?\s*(?:in\s+([\w-]+))?$/
/**
 * Takes "db:R -[reads]-> L:api" as an edge from the right of db to the left of api, with a label
 * and an arrow at the second end.
 */
const edge =
  /^([\w-]+?)(\{group\})?\s*:\s*([LRTB])\s*(<)?--?(?:\[(?:"([^"]*)"|([^\]]*))\]-)?(>)?\s*([LRTB])\s*:\s*([\w-]+?)(\{group\})?$/

export function parseArchitecture(source: PreparedSource): Architecture {
  const { rest, texts } = readTexts(source)
  // A title line replaces the title that came with the source, and the last such line wins.
  let heading = source.title
  const items = new Map<string, ArchitectureItem>()
  const depths = new Map<string, number>()
  const edges: ArchitectureEdge[] = []
  for (const line of readSourceLines(rest).slice(1)) {
    const [, name] = /^title\s+(.*)$/.exec(line.text) ?? []
    const found = item.exec(line.text)
    const joined = edge.exec(line.text)
    if (name) heading = name
    else if (found) {
      const [, kind, id = "", icon, text, quoted, plain, parent] = found
      if (items.has(id)) throw errorAt(line, `There is something called "${id}" already.`)
      if (parent && items.get(parent)?.kind !== "group")
        throw errorAt(line, `There is no group "${parent}".`)
      // Top-level items have depth 0, and others one more than their parent. The limit also bounds
      // the recursion of code that follows the nesting later.
      const depth = parent ? depths.get(parent)! + 1 : 0
      if (depth > limits.depth) throw errorAt(line, tooDeep)
      depths.set(id, depth)
      // Only what follows the last colon of an icon name is kept, so "a:b:disk" becomes "disk".
      items.set(id, {
        id,
        parent,
        kind: kind as ArchitectureItem["kind"],
        icon: icon?.replace(/^.*:/, "") ?? "",
        label: quoted ?? plain ?? text ?? ""
      })
    } else if (joined) {
      const [
        ,
        from = "",
        fromGroup,
        fromSide,
        back,
        quoted,
        plain,
        ahead,
        toSide,
        to = "",
        toGroup
      ] = joined
      for (const id of [from, to])
        if (!items.has(id)) throw errorAt(line, `There is nothing called "${id}".`)
      const end = (
        id: string,
        side: string | undefined,
        arrow: string | undefined,
        group: string | undefined
      ) => ({
        id,
        side: side as Side,
        hasArrow: arrow !== undefined,
        isAtGroup: group !== undefined
      })
      edges.push({
        from: end(from, fromSide, back, fromGroup),
        to: end(to, toSide, ahead, toGroup),
        label: quoted ?? plain ?? ""
      })
    } else throw errorAt(line, "This is neither a group, a service nor an edge.")
  }
  return { ...texts(heading), items, edges }
}
